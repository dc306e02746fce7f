// Rules that several parts of the game need in the same form.
#pragma once

#include <array>
#include <string>
#include <string_view>

// What gear is worth, provisions, classes and the state of heroes. Static members only.
class YuZhiShuju {
 public:
  // What one piece is worth at this enhancement and refinement: ATK, INT, DEF, MAC, CS, HP, MP, MOVE.
  static std::array<int, 8> ZhuangBeiShuZhiZhuanHuan(std::string_view EquipTag, int QiangHua, float JingLian);
  // The same for the weapon, armour and accessory of a roster hero together, with all growth on them: the eight numbers
  // above, then CSS, XX, HPH, MPH, JSHP, JSMP, FJJL, FSMS, WLMS, MFMS, JNZS. 999 stands for a unit outside the roster.
  static std::array<int, 19> ZhuangBeiShuZhiZhuanHuan_QuanZhuangBei(int RoalTag, std::string_view EquipTag_W,
                                                                    int QiangHua_W, float JingLian_W,
                                                                    std::string_view EquipTag_B, int QiangHua_B,
                                                                    float JingLian_B, std::string_view EquipTag_A,
                                                                    int QiangHua_A, float JingLian_A);
  // Moves everything but the tag between a warehouse cell and a hero's slot ("装备到角色", "卸下装备"), or clears the
  // cell ("出售"). To move whole pieces, use the places of store/piece.h.
  static void ZhuangBeiEWaiShuXingTiHuan(int CangKuTag, int JueSeHaoMa, std::string_view ZhuangBeiBuWei,
                                         std::string_view LeiXing);

  // The provisions of an enemy force, by its general's level and its number of soldiers.
  static int DiJunJunLiang(int Lv, int ShiBingShuLiang);

  // A class of the same line for a unit of this level; other professions come back unchanged.
  static std::string HuoQuSuiJiZhuanZhi(std::string_view JiChuZhiYe, int JS_LV);
  // Fills a unit's empty places with what its profession gives, in order. What the unit has already is not given twice:
  // it uses up a place and leaves it empty.
  static std::array<int, 12> HuoQuZhiYeZhuDongJiNeng(std::string_view ZhiYe,
                                                     const std::array<int, 12>& JueSeZhuDongJiNeng);
  static std::array<int, 5> HuoQuZhiYeBeiDongJiNeng(std::string_view ZhiYe,
                                                    const std::array<int, 5>& JueSeBeiDongJiNeng);

  // Heroes of a campaign (store/heroes.cpp).
  // A hero that serves the player (true) or the enemy (false) dies for good.
  static void YingXiongZhuangTaiGaiBian_ZhanYi(std::string_view YingXiongTag, bool PlayerOrEnemy);
  // A random hero that is alive, unhired and not on offer; "" when there is none.
  static std::string HuoQuSuiJiYingXiong();
  // Resets what a roster slot gathers during a run; "战役" for a campaign, "地牢" for a dungeon.
  static void JuNeiFuJiaShuXingChuShiHua(int JueSeHaoMa, std::string_view MoShi);
};
