// The dialogues with heroes, as data/talks.txt has them.
#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// One dialogue: what is said, up to three answers, and what is said after each of them.
struct HaoGanDuDuiHuaJuBen {
  std::string DuiHuaBiaoTi;                        // its title
  std::string place = "campfire";                  // where they talk, a landscape of the painter
  std::vector<std::string> MingZi, DuiHuaNeiRong;  // speakers, by their units' tags, and lines
  std::array<std::string, 3> XuanXiang;            // the answers; "" is none
  std::vector<std::string> MingZiA, DuiHuaNeiRongA, MingZiB, DuiHuaNeiRongB, MingZiC, DuiHuaNeiRongC;
  int DuiHuaJiangLiTagA = 0, DuiHuaJiangLiTagB = 0, DuiHuaJiangLiTagC = 0;  // the deal of each answer; 0: none

  std::vector<std::string>& speakers(int answer) { return answer == 0 ? MingZiA : answer == 1 ? MingZiB : MingZiC; }
  std::vector<std::string>& lines(int answer) {
    return answer == 0 ? DuiHuaNeiRongA : answer == 1 ? DuiHuaNeiRongB : DuiHuaNeiRongC;
  }
  int& deal(int answer) {
    return answer == 0 ? DuiHuaJiangLiTagA : answer == 1 ? DuiHuaJiangLiTagB : DuiHuaJiangLiTagC;
  }
};

// Each hero's dialogues in their order, by his tag.
using Talks = std::map<std::string, std::vector<HaoGanDuDuiHuaJuBen>, std::less<>>;

// Throws a DataError that names the line of the first fault.
Talks readTalks(std::string_view text);
// Those of the game. The file is read once.
const Talks& talks();
