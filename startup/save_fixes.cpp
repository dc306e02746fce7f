#include "startup/save_fixes.h"

#include <algorithm>
#include <initializer_list>

#include "platform/numbers.h"
#include "store/account.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace {

// Talents as they were once kept. Today's are kept apart.
constexpr const char* oldTalents[] = {
    "JianShu",          "QiangShu",          "DaoShu",         "FuJi",           "GongShu",        "MoFa",
    "BingFa",           "ChuShiJunZi",       "ChuShiJunLiang", "SouGua",         "ZhuangBeiDian",  "DaoJuDian",
    "YingXiongZhaoMu",  "ShengMingJiaCheng", "FaLiJiaCheng",   "WuFangJiaCheng", "MoFangJiaCheng", "HuoQi",
    "ChuShiShuXingDian"};

// Runs the fix unless this save has had it.
template <class Fix>
void once(const char* flag, Fix fix) {
  const SavedInt done(flag);
  if (done != 0) return;
  done = 1;
  fix();
}

// Who cleared the hell difficulty under the old rules starts again with what the level is worth.
void settleHell(std::string& notice) {
  bool cleared = false;
  for (const char* chapter : {"Zhang1", "Zhang2"}) {
    const SavedInt mark(chapter, "_DiYu");
    const bool here = mark == 1 || mark == 3;
    if (here) SavedInt(chapter, "_ZhongJiDiYu") = 3;
    cleared = cleared || here;
  }
  if (!cleared) return;
  SavedInt("Zhang1_DiYu") = 0;
  SavedInt("Zhang2_DiYu") = 0;

  const int level = std::clamp<int>(account::level(), 0, account::highestLevel);
  const int gold = level * 100000, coupons = level * 1000;
  SavedInt{money::gold} = gold;
  SavedInt{money::coupons} = coupons;
  SavedInt("PLAYEY_ChengHao_DiYuMoShen") = 1;
  for (const char* talent : oldTalents) SavedInt{talent} = 0;
  for (const char* flag :
       {"ShiZhi_ZhaoMu", "ZhaoFei_ZhaoMu", "XuYun_ZhaoMu", "ZhouZiYu_ZhaoMu", "DaBai_ZhaoMu", "XiaQingQing_ZhaoMu",
        "LiuYan_ZhaoMu", "LiYue_ZhaoMu", "YingLuo_ZhaoMu", "DaiAnNa_ZhaoMu", "LaoHu_ZhaoMu", "SuXiaoXiao_ZhaoMu",
        "Kui_ZhaoMu", "ZhaoSiYa_ZhaoMu", "SuoFeiYa_ZhaoMuTiYan", "MengMeng_ZhaoMuTiYan"})
    SavedInt{flag} = 1;
  for (const char* flag :
       {"AiLinNa_ZhaoMu",       "ZhangXun_ZhaoMu", "NanGongShen_ZhaoMu", "SuoFeiYa_ZhaoMu",   "QiuRuoShui_ZhaoMu",
        "ZhongQing_ZhaoMu",     "XiaNa_ZhaoMu",    "MengMeng_ZhaoMu",    "HuaMuLan_ZhaoMu",   "YaLiShanDa_ZhaoMu",
        "JiuGe_ZhaoMu",         "ZhaoYun_ZhaoMu",  "MuRongXuan_ZhaoMu",  "YanQingHan_ZhaoMu", "WangMeng_ZhaoMu",
        "GongSunShuLan_ZhaoMu", "KeLuoWei_ZhaoMu", "SuMengLi_ZhaoMu",    "DaXiongMao_ZhaoMu", "ShenXinYue_ZhaoMu",
        "LiCunXiao_ZhaoMu",     "HanQinHu_ZhaoMu"})
    SavedInt{flag} = 0;
  notice =
      "大佬你好,由于存在恶性刷金bug,为了稳定玩家游玩体验不得不做出如下调整\r\n"
      "金币根据等级结算后为:" +
      std::to_string(gold) +
      "\r\n"
      "点券根据等级结算后为:" +
      std::to_string(coupons) +
      "\r\n"
      "天赋英雄已重置，已获取的传承装备不受影响!\r\n"
      "非常抱歉,独立制作不易还请见谅!\r\n"
      "(本界面只会出现在通过地狱的玩家界面)";
}

void holdLevels(std::string& notice) {
  const SavedInt level = account::level();
  if (level > account::highestLevel) {
    level = account::highestLevel;
    notice = "系统检测到您的账号等级异常,现已自动调整为100级生效";
  }
  for (const char* talent : oldTalents) {
    if (const SavedInt value(talent); value > account::highestLevel) value = account::highestLevel;
  }
}

void recallHeirlooms() {
  for (const char* gear : {"ShiHunZhiZhang", "ShiHunFaPao", "ShiHunMoFaShu", "TianHongJian", "TianHongJie",
                           "TianHongJia", "XianXueLingZhuZhanJia", "XianXueLingZhuPiFeng", "XueZuMoQiang"})
    heirlooms::owned(gear) = false;
}

// Heroes' copies from before the caps counted.
void raiseHealthCaps() {
  for (const std::string& hero : GuDingShuJuHuoQu::GuDingShuJuHuoQuA_SuoYouYingXiongTag) {
    const int health = SavedInt(hero, "_MHP");
    const SavedInt cap = account::limit(hero, "MHP");
    if (cap <= health / 2) cap = partOf(health, 2.55f);
  }
}

}  // namespace

std::string fixSave() {
  std::string notice;
  settleHell(notice);
  holdLevels(notice);
  once("NuanXinManeHe_20230224", recallHeirlooms);
  once("NuanXinManeHe_20230228", [] { ItemRecord("NuanXinMangHe").owned() += 5; });
  // An empty gear slot is read like a piece without a tag.
  for (const char* field : {"ATK", "INT", "MAC", "DEF", "HP", "MP", "CS", "MOVE"}) SavedInt("_", field) = 0;
  once("ZhanYiCangKuTiaoZheng", [] { warehouse::capacity() = warehouse::allCells; });
  once("DingZhiBeiDongTiaoZheng_202411249", raiseHealthCaps);
  return notice;
}
