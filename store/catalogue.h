// The fixed lists of the game, the draws from them, and the operations that give things to the player.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/pool.h"

// What every mode draws its loot, heroes, traits and skills from, and how it hands them over. Static members only.
class GuDingShuJuHuoQu {
 public:
  // Equipment traits by number: all that can be had, and the three pools of the trait draw.
  inline static const NumberPool GuDingShuJuHuoQu_KeHuoDeCiTiaoKu{"GuDingShuJuHuoQu_KeHuoDeCiTiaoKu"};
  inline static const NumberPool GuDingShuJuHuoQu_PuTongCiTiao{"GuDingShuJuHuoQu_PuTongCiTiao"};
  inline static const NumberPool GuDingShuJuHuoQu_GaoJiCiTiao{"GuDingShuJuHuoQu_GaoJiCiTiao"};
  inline static const NumberPool GuDingShuJuHuoQu_XiYouCiTiao{"GuDingShuJuHuoQu_XiYouCiTiao"};
  // Equipment: the heirlooms and artifacts of an account, those of the arena shop, those that drop, the epic pieces.
  inline static const TagPool ZhuangBeiTags{"ZhuangBeiTags"};
  inline static const TagPool ZhuangBeiTags_ChuanCheng{"ZhuangBeiTags_ChuanCheng"};
  inline static const TagPool ZhuangBeiTags_SuoYouChuanCheng{"ZhuangBeiTags_SuoYouChuanCheng"};
  inline static const TagPool ZhuangBeiTags_ShiShi{"ZhuangBeiTags_ShiShi"};
  // Loot by dungeon floor, by level, and by level while the stamina rule is on.
  inline static const TagPool WuPinTags_DiLao_0{"WuPinTags_DiLao_0"};
  inline static const TagPool WuPinTags_DiLao_1{"WuPinTags_DiLao_1"};
  inline static const TagPool WuPinTags_DiLao_2{"WuPinTags_DiLao_2"};
  inline static const TagPool WuPinTags_QiTa_0{"WuPinTags_QiTa_0"};
  inline static const TagPool WuPinTags_QiTa_1{"WuPinTags_QiTa_1"};
  inline static const TagPool WuPinTags_QiTa_2{"WuPinTags_QiTa_2"};
  inline static const TagPool WuPinTags_QiTa_A{"WuPinTags_QiTa_A"};
  inline static const TagPool WuPinTags_QiTa_B{"WuPinTags_QiTa_B"};
  inline static const TagPool WuPinTags_QiTa_C{"WuPinTags_QiTa_C"};
  // Heroes that can be met, every hero with the player's own record first, and enemies.
  inline static const TagPool GuDingShuJuHuoQu_SuoYouYingXiongTag{"GuDingShuJuHuoQu_SuoYouYingXiongTag"};
  inline static const TagPool GuDingShuJuHuoQuA_SuoYouYingXiongTag{"GuDingShuJuHuoQuA_SuoYouYingXiongTag"};
  inline static const TagPool GuDingShuJuHuoQu_SuoYouDiRenTag{"GuDingShuJuHuoQu_SuoYouDiRenTag"};
  // Materials: all, common, rare, precious; then what the account's warehouse lists as materials and as consumables.
  inline static const TagPool GuDingShuJuHuoQu_SuoYouSuCai{"GuDingShuJuHuoQu_SuoYouSuCai"};
  inline static const TagPool GuDingShuJuHuoQu_PuTongSuCai{"GuDingShuJuHuoQu_PuTongSuCai"};
  inline static const TagPool GuDingShuJuHuoQu_XiYouSuCai{"GuDingShuJuHuoQu_XiYouSuCai"};
  inline static const TagPool GuDingShuJuHuoQu_ZhenGuiSuCai{"GuDingShuJuHuoQu_ZhenGuiSuCai"};
  inline static const TagPool GuDingShuJuHuoQu_SuoYouCaiLiao{"GuDingShuJuHuoQu_SuoYouCaiLiao"};
  inline static const TagPool GuDingShuJuHuoQu_SuoYouXioHaoPin{"GuDingShuJuHuoQu_SuoYouXioHaoPin"};
  // Skills and passives by number: those that can be had, those of minions, and the passives of a new protagonist.
  inline static const NumberPool GuDingShuJuHuoQu_KeHuoDeZhuDongJiNengKu{"GuDingShuJuHuoQu_KeHuoDeZhuDongJiNengKu"};
  inline static const NumberPool GuDingShuJuHuoQu_XiaoGuaiKeHuoDeZhuDongJiNengKu{
      "GuDingShuJuHuoQu_XiaoGuaiKeHuoDeZhuDongJiNengKu"};
  inline static const NumberPool GuDingShuJuHuoQu_KeHuoDeBeiDongJiNengKu{"GuDingShuJuHuoQu_KeHuoDeBeiDongJiNengKu"};
  inline static const NumberPool GuDingShuJuHuoQu_KeShiYongBeiDongJiNengKu{"GuDingShuJuHuoQu_KeShiYongBeiDongJiNengKu"};
  inline static const NumberPool GuDingShuJuHuoQu_XiaoGuaiKeHuoDeBeiDongJiNengKu{
      "GuDingShuJuHuoQu_XiaoGuaiKeHuoDeBeiDongJiNengKu"};

  // Traits.
  static int SuiJiCiTiaoTagHuoQu();  // a random trait: half of them common, one in eight rare
  static const NumberPool& SuoYouKeHuoDeCiTiaoTagHuoQu() { return GuDingShuJuHuoQu_KeHuoDeCiTiaoKu; }
  static int SuoYouCiTiaoTagHuoQu() { return 329; }  // how many the codex lists

  // Equipment.
  static void ZhengLiZhuangBeiHuoQu();  // makes the two marks of an owned heirloom or artifact agree
  static std::string ChuanChengZhuangBeiHuoQu();
  static std::string SuoYouChuanChengZhuangBeiHuoQu();
  static std::string SuiJiShiShiZhuangBeiHuoQu();
  static std::string ChuanChengZhuangBeiHuoQu_WeiYongYou();  // one that the account lacks; "" when it has all
  static const TagPool& ChuanChengShenQiZhuangBeiKuHuoQu() { return ZhuangBeiTags; }

  // Loot.
  static std::string SuiJiDiaoLuo_DiLao(int CengTag);
  static std::string SuiJiDiaoLuo_QiTa(int DengJi);

  // Heroes and enemies.
  static std::vector<std::string> SuoYouYingXiongTagHuoQu();
  static std::vector<std::string> SuoYouYingXiongTagHuoQuA() { return GuDingShuJuHuoQuA_SuoYouYingXiongTag; }
  static const TagPool& SuoYouDiRenTagHuoQu() { return GuDingShuJuHuoQu_SuoYouDiRenTag; }

  // Materials and consumables.
  static const TagPool& SuoYouSuCaiTagHuoQu() { return GuDingShuJuHuoQu_SuoYouSuCai; }
  static const TagPool& PuTongSuCaiTagHuoQu() { return GuDingShuJuHuoQu_PuTongSuCai; }
  static const TagPool& XiYouSuCaiTagHuoQu();  // the rare ones, in 9 of 100 draws the precious ones
  static const TagPool& SuoYouCaiLiaoTagHuoQu() { return GuDingShuJuHuoQu_SuoYouCaiLiao; }
  static const TagPool& SuoYouXiaoHaoPinTagHuoQu() { return GuDingShuJuHuoQu_SuoYouXioHaoPin; }

  // Skills and passives.
  static const NumberPool& KeHuoDeZhuDongJiNengKu() { return GuDingShuJuHuoQu_KeHuoDeZhuDongJiNengKu; }
  static int HuoDeSuiJiZhuDongJiNeng();
  static int HuoDeSuiJiZhuDongJiNeng_XiaoGuai();
  static int SuoYouZhuDongTagHuoQu() { return 376; }  // how many the codex lists
  static const NumberPool& SuoYouKeHuoDeBeiDongJiNeng() { return GuDingShuJuHuoQu_KeHuoDeBeiDongJiNengKu; }
  static const NumberPool& SuoYouKeShiYongBeiDongJiNeng() { return GuDingShuJuHuoQu_KeShiYongBeiDongJiNengKu; }
  static int HuoQuSuiJiBeiDong();
  static int HuoDeSuiJiBeiDongJiNeng_XiaoGuai(const std::vector<int>& yiyou);  // none that is held already
  static int SuoYouBeiDongTagHuoQu() { return 280; }                           // how many the codex lists

  // Grants (store/grants.cpp). Those that can find their store full return whether there was room.
  static void CLCR(std::string_view Tag, int Number);                        // so many of an item
  static bool JNCR(int Tag, std::string_view ZhuBeiDong);                    // a skill book, "主动" or a passive
  static bool ZBCR(std::string_view ZhuangBeiTag, int ZhanYi_QiangHua = 0);  // a piece for the run; always unenhanced
  static void CCCR(std::string_view Tag);                                    // an heirloom or artifact for the account
  static constexpr int soulsForASecond = 1000;                               // QiLing, when the account has it already
  // A unit joins the campaign (store/join.cpp); false when no place is free, or the hero is here already.
  static bool JuSeJiaRu_ZhanYi(std::string_view nametag, int lv);
};
