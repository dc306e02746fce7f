#include "store/catalogue.h"

#include <algorithm>

#include "platform/random.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/warehouse.h"

int GuDingShuJuHuoQu::SuiJiCiTiaoTagHuoQu() {
  const int kind = rng().below(0, 8);
  if (kind < 3) return rng().pick(GuDingShuJuHuoQu_GaoJiCiTiao);
  return rng().pick(kind == 3 ? GuDingShuJuHuoQu_XiYouCiTiao : GuDingShuJuHuoQu_PuTongCiTiao);
}

void GuDingShuJuHuoQu::ZhengLiZhuangBeiHuoQu() {
  for (const std::string& tag : ZhuangBeiTags)
    if (const heirlooms::Owned owned(tag); owned) owned = true;
}

std::string GuDingShuJuHuoQu::ChuanChengZhuangBeiHuoQu() { return rng().pick(ZhuangBeiTags_ChuanCheng); }
std::string GuDingShuJuHuoQu::SuoYouChuanChengZhuangBeiHuoQu() { return rng().pick(ZhuangBeiTags_SuoYouChuanCheng); }
std::string GuDingShuJuHuoQu::SuiJiShiShiZhuangBeiHuoQu() { return rng().pick(ZhuangBeiTags_ShiShi); }

std::string GuDingShuJuHuoQu::ChuanChengZhuangBeiHuoQu_WeiYongYou() {
  ZhengLiZhuangBeiHuoQu();
  std::vector<std::string> lacking;
  for (const std::string& tag : ZhuangBeiTags_ChuanCheng)
    if (!heirlooms::owned(tag)) lacking.push_back(tag);
  return rng().pick(lacking);
}

std::string GuDingShuJuHuoQu::SuiJiDiaoLuo_DiLao(int CengTag) {
  return rng().pick(CengTag <= 2 ? WuPinTags_DiLao_0 : CengTag <= 6 ? WuPinTags_DiLao_1 : WuPinTags_DiLao_2);
}

std::string GuDingShuJuHuoQu::SuiJiDiaoLuo_QiTa(int DengJi) {
  const bool stamina = run::rule(run::rules::stamina) != 0;
  if (DengJi <= 9) return rng().pick(stamina ? WuPinTags_QiTa_A : WuPinTags_QiTa_0);
  if (DengJi <= 19) return rng().pick(stamina ? WuPinTags_QiTa_B : WuPinTags_QiTa_1);
  return rng().pick(stamina ? WuPinTags_QiTa_C : WuPinTags_QiTa_2);
}

std::vector<std::string> GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu() {
  std::vector<std::string> heroes = GuDingShuJuHuoQu_SuoYouYingXiongTag;
  if (roster::recruited("ShanYueDZ") == 1) heroes.push_back("ShanYueDZ");
  return heroes;
}

const TagPool& GuDingShuJuHuoQu::XiYouSuCaiTagHuoQu() {
  return rng().below(0, 100) <= 90 ? GuDingShuJuHuoQu_XiYouSuCai : GuDingShuJuHuoQu_ZhenGuiSuCai;
}

int GuDingShuJuHuoQu::HuoDeSuiJiZhuDongJiNeng() { return rng().pick(GuDingShuJuHuoQu_KeHuoDeZhuDongJiNengKu); }
int GuDingShuJuHuoQu::HuoDeSuiJiZhuDongJiNeng_XiaoGuai() {
  return rng().pick(GuDingShuJuHuoQu_XiaoGuaiKeHuoDeZhuDongJiNengKu);
}
int GuDingShuJuHuoQu::HuoQuSuiJiBeiDong() { return rng().pick(GuDingShuJuHuoQu_KeHuoDeBeiDongJiNengKu); }

int GuDingShuJuHuoQu::HuoDeSuiJiBeiDongJiNeng_XiaoGuai(const std::vector<int>& yiyou) {
  std::vector<int> left;
  for (const int passive : GuDingShuJuHuoQu_XiaoGuaiKeHuoDeBeiDongJiNengKu)
    if (std::find(yiyou.begin(), yiyou.end(), passive) == yiyou.end()) left.push_back(passive);
  return rng().pick(left);
}
