// What a battle brings and what it costs: counted while it lasts, and all that the settlement and the way out go by.
//
// It stands in the save from the last blow until the player leaves, and follows what still happens on the field.
// Wherever the game ends in between, the next start goes on with it: see battle::stage.
#pragma once

#include <string>
#include <vector>

#include "store/battle.h"
#include "store/piece.h"

struct Aftermath : battle::End {  // the part that whoever wanted the battle knows, and changes
  // Somebody who took the field for the player.
  struct Fighter {
    int position = 0, place = 0;  // in the formation; in the roster, or in the party of a dungeon
    int level = 1, experience = 0, nextLevel = 0;
    int kills = 0, killsBefore = 0;
    int health = 0, mana = 0;
    int dealt = 0, taken = 0, healed = 0;
    bool person = false;    // no machine: the settlement has a row for him
    bool standing = false;  // at the player's side
    bool turned = false;    // by a skill, and not free again

    // What the settlement gives him.
    int gained = 0;
    bool rises = false;
  };
  // Something that an enemy, a chest or a fallen hero of the player ("Player") left behind.
  struct Find {
    std::string WuPinTag;
    int WuPinQiangHua = 0, _ShuLiang = 1;  // stars of gear, and how many of anything else
    std::string CongNaLiDiaoLuo;
    Piece worn;  // by a fallen hero of the player: it comes back as it was

    bool gear() const;
    int given() const;  // how many there really are: one tool, one piece of gear
  };
  struct Convert {  // talked into coming over
    std::string tag;
    int level = 1;
  };

  // What was found, and what the end added or took.
  std::string coinsFound;  // gold and coupons, as a dungeon lists them; a defeat leaves them there
  std::string HuoDeZhuangBeiText, ShiQuWuPinText;  // gear, and what was lost

  // How it went.
  std::string lostBecause;
  int BoutNumber = 1;
  int Sodierdead_WanJian = 0, Herodead_WanJian = 0;
  int WanJiaJunZi = 0, JunTuanExp = 0;
  int dealt = 0, taken = 0;
  std::vector<Fighter> fighters;
  std::vector<Find> finds;  // those that still lie there
  std::vector<Convert> converts;

  // What the settlement made of it.
  int best = 0;         // the position of whoever did most
  int fundsGained = 0;  // war funds, with all that was found and spent on the field

  int defeated() const { return Sodierdead + Herodead; }

  // The player gets it. Returns what there is to tell; `full` when there was no room.
  struct Told {
    std::string text;
    bool full = false;
  };
  Told BaoCunDaoCangKu(const Find& find);

  void write();
  void read();

 private:
  std::string ChuanChengPanDuan(const Find& find);  // gear: whether the account keeps it; says so
  template <class Do>
  void each(Do&& value);
};
