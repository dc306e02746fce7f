// Whoever answers at a hero's statue: the player chooses among them.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"
#include "store/dungeon.h"

class DiLaoJueSeJiaRuJieMian;

// One of them.
class DiLaoJueSeJiaRuJieMian_JueSeAnNiu : public Component {
 public:
  void ShuaXinXianShi(bool picksLeft);
  void XuanZeJueSe();

  std::string NameTag;
  Ref<Image> JueSeTouXiang;
  struct Line { enum { name, profession, abilities }; };
  std::array<Ref<Text>, 3> JueSeXinXi;  // abilities: the first skill and passive
  Ref<Button> XuanZeButton;
  Ref<Object> JieSuoBianZhi;  // not yet recruited for the account, and what for he would be
  Ref<Image> asked;
  Ref<Text> price;
  Ref<DiLaoJueSeJiaRuJieMian> diLaoJueSeJiaRuJieMian;
};

class DiLaoJueSeJiaRuJieMian : public Component {
 public:
  void KaiShi();
  void goOn();   // if the game was closed before the player had chosen
  void leave();  // whoever could still join stays behind
  void ShuaXinXianShi();
  void JueSeXuanZeXianShi(const std::string& nametag);
  void JueSeJiaRu();

  // In the save, so that they wait when the game is closed.
  static inline const SavedInt KeJiaRuShu = dungeon::heroesCalled();  // how many may join
  static inline const SavedInt YiXuanZe{"DiLao_ShenXiangYiXuan"};     // how many have
  static inline const SavedInt paid{"DiLao_ShenXiangHuaFei"};         // coins: given back when nobody can
  std::string chosen;
  std::vector<Ref<DiLaoJueSeJiaRuJieMian_JueSeAnNiu>> js;

  Ref<DiLaoJueSeJiaRuJieMian_JueSeAnNiu> offer;
  Ref<Object> FuWuTi;
  Ref<ScrollView> offers;
  struct Page { enum { hero, told }; };
  std::array<Ref<Object>, 2> JueSeXinXiJieMin;  // all about one hero, or what is told
  struct About { enum { name, profession, numbers, skill = 10, passive, told }; };
  std::array<Ref<Text>, 13> JueSeXinXiJieMinText;  // there are eight numbers
  Ref<Image> figure;
  Ref<Text> level;
  Ref<Text> RenShuXiaaanShiText;
  Ref<Object> TuiChuAnNiu;

 private:
  void call();
  bool anybody() const;  // who could join
  int joinsAt() const;
  void mark(const std::string& hero);
  void tell(const std::string& text);
};
