// The battle as a player sees and hears it: whatever units tell reaches the controllers of the scene.
#pragma once

#include "combat/battlefield.h"

class MainManagerController;
class MoveController;

class ShownBattlefield : public Battlefield {
 public:
  explicit ShownBattlefield(MainManagerController& manager) : manager_(manager) {}

  void unitChanged(VariableController& unit) override;
  void unitLabel(VariableController& unit, bool shown) override;
  void showWord(VariableController& unit, int word) override;
  void showNumber(VariableController& unit, int number, int kind, bool critical) override;
  void showRestored(VariableController& unit, int number, int kind) override;
  void playSound(int clip, float volume) override;
  void playVoice(const std::vector<Clip>& clips) override;
  void levelUp(VariableController& unit) override;
  void dropLoot(std::string_view tag, int enhance, int count, std::string_view from, Vec2 place) override;
  void dropWorn(const Piece& piece, Vec2 place) override;
  void deedsChanged(int place) override;
  void unitHurt(VariableController& unit, int damage, VariableController* by) override;
  void unitFalls(VariableController& unit, VariableController* by) override;
  void checkVictory() override;
  void forgetUndo() override;
  void clearSelection() override;
  void returnControl() override;
  void alarm() override;
  void unitPlaced(VariableController& unit) override;

 protected:
  std::unique_ptr<Object> makeUnit(std::string_view tag) override;

 private:
  MoveController& move() const;
  MainManagerController& manager_;
};
