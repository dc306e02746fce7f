// The party of a run and its bag on one page: who is hurt, what everybody wears, what is carried, and what it would do
// for the chosen member. party_screen.cpp has the members, things.cpp the bag and whatever is chosen from it.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "hub/comparison.h"
#include "platform/controls.h"
#include "platform/object.h"

class DiLaoJueSeXinXiZhuangBeiJieMian;
class JueSeShuXingGuanLi;
struct Piece;

// A member in the list.
class DiLaoJueSeXuanZe : public Component {
 public:
  void ShuaXinXianShi();
  void HPMPShuaXin();
  void XuanZeJueSe();

  int JueSeHaoMa = 0;
  std::string NameTag;
  Ref<Image> TouXiang;
  Ref<Image> WuQiTuPian, FuWuQiTuPian;  // the kind of his weapon, and the second one that he can use
  std::array<Ref<Image>, 2> worn;       // his armour and accessory
  std::array<Ref<Bar>, 2> ShengMingFaLiSlider;
  struct Points { enum { health, mana }; };
  std::array<Ref<Text>, 2> points;  // the same in numbers
  Ref<Text> who, DengJi, state;
  Ref<DiLaoJueSeXinXiZhuangBeiJieMian> diLaoJueSeXinXiZhuangBeiJie;
};

// A thing in the bag.
class DiLaiCangKuGeZi : public Component {
 public:
  void ShuaXinXianShi(int GeZiTag, DiLaoJueSeXinXiZhuangBeiJieMian& zhuangBeiJieMian);
  void XuanZe();

  int _GeZiTag = 0;
  Ref<Image> DaoJuTuPian;
  Ref<Text> ShuLiangText;
  Ref<Frame> ZhuangBeiXiYouDuImage;
  Ref<Object> helps;  // a mark: it would do the chosen member good now
  Ref<DiLaoJueSeXinXiZhuangBeiJieMian> diLaoJueSeXinXiZhuangBeiJieMian;
};

class DiLaoJueSeXinXiZhuangBeiJieMian : public Component {
 public:
  // --- The party ---
  void ShuaXinXianShi();
  void JueSeXuanZeXianShi(int JueSeHaoMa);
  void choose(const DiLaoJueSeXuanZe& button);
  void ZhuangBeiTuPianXianShi(int tag, const std::string& ZhuangBeiTag, int JingLian);
  void JiNengJieShao(int tag);  // 0 to 11 a skill, from 12 on a passive
  void JueSeJieShaoJieMian();
  void HuiFuZhuangTai(int JueSeHaoMa);
  void LiDuiButton();
  void QueRenLiDui();

  // --- The bag, and a thing in detail: from the bag, or worn ---
  void CangKuShuaXin();
  void XuanZeWuPinXianShi_CangKu(int GeZiTag);
  void XuanZeWuPinXianShi_JueSe(const std::string& BuWeiTag);
  void ZhuangBeiShuXingDuiBi(const std::string& ZhuangBeiA, float JingLianA, const std::string& ZhuangBeiB,
                             float JingLianB, int CSSLVA, int CSSLVB);
  void closeDetails();

  // --- What is done with it ---
  void ZhuangBeiDaoJueSe(int LeiXing);  // 1: as a second weapon
  void ZhuangBeiXieXia();
  void DaoJuShiYong();
  void DaoJuChuShou();
  void askToSell();  // asks again when the piece is precious
  void ZhuangBeiChuShou();
  void YiJianChuShou();

  int DangQianXuanZeJueSeHaoMa = 0, RenShu = 0;
  std::string NameTag;
  std::vector<Ref<DiLaoJueSeXuanZe>> jsl;
  Ref<DiLaoJueSeXuanZe> JueSeLanMuTi;
  Ref<Object> JueSeLanFuWuTi, XuanZeJieKuang;
  Ref<Object> alone;  // says where companions can be found
  struct Numbers { enum { partySize = 10, kills }; };
  std::array<Ref<Text>, 12> JiChuShuXingText;  // of the member; partySize: the whole party
  std::array<Ref<Bar>, 10> JiChuShuXingSlider;
  std::array<Ref<Text>, 17> JiNengText;
  std::array<Ref<Object>, 2> skillGrids;
  std::array<Ref<Image>, 3> ZhuangBeiTuPian;
  std::array<Ref<Frame>, 3> ZhuangBeiXiYouDuImage;
  struct Usable { enum { weapon, armour }; };
  std::array<Ref<Text>, 2> JueSeZhuangBeiLeiXingText;
  std::array<Ref<Object>, 3> JueSeZhuangBeiGeZi;
  Ref<Object> JiNengJieShaoJieMian, QueRenLiDuiJieMian, TiShiKuang, TiShiJieMian;
  Ref<Text> JiNengJieShaoText, QueRenLiDuiJieMianTaext, TiShiKuangText;
  std::array<Ref<Text>, 9> JueSeJieShaoJieMianText;

  int MaxRongLiang = 0, _DangQianGeZiTag = 0, DangQianWuPinJiaZhi = 0;
  std::string _WuPinTag, ZhuangBeiWeiZhi;
  std::vector<Ref<DiLaiCangKuGeZi>> jnlist;
  Ref<DiLaiCangKuGeZi> CangKuYuZhiTi;
  Ref<Object> FuWuTi, XuanZeJieKuang_CangKu, XuanZeJieKuang_JuwSeZhuangBei;
  Ref<Text> CangKuFuZhong;
  Ref<Bar> CangKuFuZhongSlider;
  Ref<Button> sellAll;  // with what it would bring
  struct Page { enum { gear, thing }; };
  std::array<Ref<Object>, 2> WuPinXianShiJieMian;
  struct Told {
    enum { name, kind, grade, detail, refined = 5, refinedChange, numbers, changes, traits = 23, price, note };
  };
  std::array<Ref<Text>, 26> WuPinXianShiJieMianText_ZhuangBei;  // numbers and changes take turns
  struct GearButton { enum { wear, second, takeOff, sell, back }; };
  std::array<Ref<Object>, 5> ZhuangBeiJieMianAnNiu;  // second: as a second weapon
  Ref<ScrollView> traits;
  Ref<Text> misfit;  // why it can't be worn
  Ref<Object> sellTreasure;
  std::array<Ref<Text>, 4> WuPinXianShiJieMianText_DaoJu;
  struct ThingButton { enum { use, sell }; };
  std::array<Ref<Object>, 2> DaoJuJieMianAnNiu;
  Ref<Image> thingPicture;
  Ref<Text> thingFor;  // whom it would help
  Ref<Comparison> thingDoes;

 private:
  const JueSeShuXingGuanLi& numbers() const;
  void tell(const std::string& text);
  void showSkills();
  void markCells();
  bool helps(int cell) const;
  void describe(const Piece& piece, const std::array<int, 8>& values);
  void describeItem();
  void offer(std::array<bool, 5> buttons);
};
