// The player's own character, who goes into the dungeons under the tag PLAYEY_DaTa, and what the answers of the
// questionnaire make of him. The questions stand in data/questions.tsv, the answers in data/answers.tsv, and what he is
// before the first one in data/new_character.tsv.
#pragma once

#include <string_view>
#include <vector>

#include "store/account.h"
#include "store/player_name.h"

namespace ownCharacter {

// The game was left while he was being reborn: the questions are still to be answered.
inline bool unfinished() {
  const SavedInt exists = account::characterExists();
  return account::storyTold() != 0 && store().has(exists.key()) && exists == 0;
}

// Forgets everything about him, the name too.
void begin();
// What this answer makes of him. Answers count from 1; one that the question does not offer changes nothing.
void answer(int question, int choice);
// After the last answer: he gets his name, and the limits up to which he can grow.
void finish();

// He as he was at a moment, to take an answer back.
class Memory {
 public:
  Memory();
  void restore() const;

 private:
  std::vector<std::pair<std::string_view, Store::Value>> values_;
};

}  // namespace ownCharacter
