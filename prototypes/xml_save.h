// An early save: the player's profile in an XML file of its own. The game's real save is the store.
#pragma once

#include <string>

#include "platform/component.h"

class Save : public Component {
 public:
  // One profile for all of them. Reading a file only tells what stands in it.
  static inline int Player_ID = 0;
  static inline std::string Player_Name = "主角";
  static inline int Player_Lv = 1, Player_CurrentExp = 0, Player_Gold = 0;
  static inline float Player_PointX = 0, Player_PointY = 0;
  static inline int IFNewGame = 0;

  // Both say whether the file was written.
  bool NewDate();
  bool CreateXml();
  void LoadXmle();
};

// The two ways into the game.
class GameManager : public Component {
 public:
  void NewGame();
  void ContinueGame();
};
