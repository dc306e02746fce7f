// The tavern and the recruitment office of a stronghold: the keeper, those who are for hire, and one of them in detail.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "campaign/shops/recruits.h"
#include "combat/attributes/calculator.h"
#include "hub/price.h"
#include "platform/controls.h"

class JiuGuanZhaoMu;
class SuiJiFuBen;

// One who is for hire.
class ZhaoMuLan : public Component {
 public:
  int Tag = 0;
  std::string RoleName;
  Ref<Image> TouXiang;
  struct Line { enum { name, profession, attributes, fee = 8 }; };
  std::array<Ref<Text>, 9> XinXi;  // there are six attributes
  Ref<Text> leadership;            // what it takes to lead him
  std::array<Ref<Bar>, 6> ShuXingSlider;
  std::array<Ref<Text>, 6> hired;  // the six attributes that he would have with us, with his gear
  Ref<JiuGuanZhaoMu> jiuGuanZhaoMu;

  void ShuaXinXianShi(const std::string& JiuGuanOrZhengZhao);
  void XuanZhong();
};

class JiuGuanZhaoMu : public Component {
 public:
  void JinRuJiuGuan(int tag);
  void ZhaoMuJueSeJieMian();
  void ZhaoMuJueSeJieMian_ShiBing();
  void JiuGuanShuaXin(int tag);
  void ShiFouShuaXinWeiZhaoMuButton();
  // One offer.
  void XuanZe(int tag);
  void ZhuDongXianShi(int zdTag);
  void BeiDongXianShi(int bdTag);
  void GouMaiZhuangBei();
  void QueRenZhaoMu();
  void TuiChuZhaoMuJieMian();

  void HuoQuJueSe() { tavern.redraw(); }
  void HuoQuShiBingKu() { recruitmentOffice.redraw(); }
  void ShuaXinXianShi(const std::string& JiuGuanOrZhengZhao);

  bool YingXiongZhaoMu = true;  // the tavern is open, not the office
  int CurrentTag = 0;
  std::string nametag;
  int YongJin = 0;
  bool GouMaiPeiTaoZhuangBei = true;
  JueSeShuXingGuanLi ChurrentJueSeShuXingGuanLi;
  std::vector<Ref<ZhaoMuLan>> jnlist;

  // The keeper.
  Ref<Object> LaoBanDuiHuaKuang;
  Ref<Text> DuiHuaNeiRong, ShuaXinDianShengYu, ShiFouShuaXinWeiZhaoMuJueSe;
  Ref<Object> LiKaiButton, ZhaoMuButton;
  std::array<Ref<Text>, 2> SheShiDengJi;
  std::array<Ref<Object>, 2> TiShiJieMian;  // shown at the first visit
  std::array<Ref<Object>, 2> QueRenZhaoMuLaoBanTouXiang;
  std::array<Ref<Object>, 2> facility;  // what only the tavern or only the office shows
  // Those who are for hire.
  Ref<Object> JueSeJieMian, FuWuTi;
  Ref<ZhaoMuLan> DaoJuLanPrefab;
  Ref<Object> nobodyLeft;
  Ref<Text> leadership;  // whether the leader could take everybody along
  // One of them.
  Ref<Object> QueRenKuang, QueRenZhaoMuButton, ZhuangBeiGouMaiButton, ChongWuBiaoZhi;
  Ref<Price> price;
  Ref<Text> QueRenXinXi, GouMaiZhuangBeiText, XingMingText, ZhiYeText, ZhuangBeiText;
  std::array<Ref<Image>, 3> gearPictures;
  Ref<Image> JueSeTouXiang;
  std::array<Ref<Bar>, 6> NengLislider;
  std::array<Ref<Text>, 6> NengLiText;
  std::array<Ref<Text>, 6> hired;  // as on the card
  std::array<Ref<Object>, 9> WuQiTuBiao;
  std::array<Ref<Text>, 4> JiNengText, BeiDongText;
  Ref<Object> JiNengXinXiTiShiKuang;
  std::array<Ref<Text>, 6> JiNengXinXiText;

  Ref<SuiJiFuBen> suiJiFuBen;

 private:
  const HiringPlace& place() const { return YingXiongZhaoMu ? tavern : recruitmentOffice; }
  void showKeeper(const HiringPlace& whose);
  void openList();
  void ask(const std::string& warning = "");
  std::string crowded() const;  // why he would have to wait, although he is hired
  void explain(const std::array<std::string, 6>& lines);
};
