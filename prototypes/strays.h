// Early versions of later screens, tries, and empty shells. Nothing in the game uses them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/controls.h"

class WebRequest;

// Asks a page for the time; the answer goes into the log.
class NetworkTime : public Component {
 public:
  std::string address = usualAddress();
  std::shared_ptr<WebRequest> request;  // while it is on its way

  void GetWebTime();
  void onFrame() override;

 private:
  static std::string usualAddress();
};

// A dialogue, line by line; one that loops goes on by two lines at each press.
class PlotScript : public Component {
 public:
  int PlayTag = 0;
  bool ifLoopPlot = false;
  std::vector<std::string> PlotTEXT, PlotAVATAR;
  Ref<Object> Cavas;
  Ref<Text> Dialogue;
  Ref<Image> Avatar;
  int IFS = 0;     // 1 once it was seen
  int isPlay = 0;  // the next line

  void StartPlot();
  void PlotDialogue();

 private:
  void showLine();
};

// A hero who comes to whoever has enough gold; he does not take it.
class ZMKManager : public Component {
 public:
  std::string NameTag;
  int Gold = 0;

  void onStart() override;
  void ZhaoMuButton();
};

class ZhaoMuHeroInFormation : public Component {
 public:
  std::string NameTag;
  int Gold = 0, DianGold = 0;
  Ref<Text> ZhaoMuText;
};

class PlayerShoping : public Component {
 public:
  int JiaGe = 1000;
  Ref<Text> JiaGeShow, NAME;
  std::string names, nameTag;
  Ref<Object> PlayerButton, YiGuYong;

  void ShowImage();
  void Shoping() {}
};

class CityVariable : public Component {
 public:
  std::string NameTag, Name, ShiLiTag;
  int ShangYe = 0, NongYe = 0, JinShouRu = 0, LiangShiShouRu = 0, RenKou = 0, JunDui = 0;
  std::vector<Ref<Object>> YingXiong;

  void onCreate() override { DataLoding(); }
  void DataLoding();
};

class CityVaribelShow : public Component {
 public:
  Ref<Text> ShangYe, NongYe, JinShou, LiangShou, JinQian, LiangShi, RenKou, JunDui, Name;
  Ref<Object> CurrrentCity;

  void ImageShow();
};

// The heroes of an account, in the order in which they came.
class PlayerData : public Component {
 public:
  static inline int P = 0;
  static inline std::string AddHeroName;
  std::vector<std::string> Heros;

  static void AddHero();
  void GetHeroData();
};

// Flies in an arc to a place 100 to its right.
class shiyan : public Component {
 public:
  Ref<Object> sunrise1, sunset1;
  Vec2 sunrise, sunset;
  float journeyTime = 1;
  double startTime = 0;

  void onStart() override;
  void onFrame() override;
};

// Gives the pointer another look.
class ShuBiaoController : public Component {
 public:
  Picture texture;

  void onStart() override;
};

class Sence1ButtonController : public Component {
 public:
  void Exit();
  void StartButtonController() {}
};

class RolaImageShowVariable : public Component {
 public:
  bool IsBenTy = true, isZhunBei = false;
};

class RoleGameManager : public Component {
 public:
  std::vector<Ref<Object>> Roles;

  void CreatRolesBatter(const Object&) {}
};

class MapAttribbute : public Component {
 public:
  int MapTag = 0;
  std::string MapName;
  int MapClear = 0, MapBGMTag = 0;
  bool CamereLock = false;

  void RestData() {}
};

class EquipInfomation : public Component {
 public:
  std::string equipTag;
};

class JueSeDuiWuPaiXu : public Component {};
class RoundController : public Component {};

struct ZhuangBeiHuoQu {
  static void ZhuangBeiCunRu(const std::string& /*ZhuangBeiTag*/, int /*JingLian*/, int /*QiangHua*/, int /*TeXing1*/,
                             int /*TeXing2*/, int /*TeXing3*/, int /*TeXing4*/, int /*CangKuTag*/) {}
};
