// Opens the events of a dungeon: the buttons on its floor call these. After a fight that an event began, it pays what
// was promised.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class DiLaoManage;

class DiLaoShiJianGuanLi : public Component {
 public:
  void XinJuKaiShi();                                     // a new run
  void XiaYiCeng();                                       // the way down
  void HuiFuJieDian();                                    // a recovery point
  void BaoXiangJieDian();                                 // a chest
  void XuanZeYingXiongJiaRu_Qian();                       // a hero's statue
  void XuanZeYingXiongJiaRu_BossZhan();                   // ... of the boss dungeon
  void ShengWuJiTanJieDian() { openAltar(1); }            // an altar
  void ShengWuJiTanJieDian_BossZhan() { openAltar(15); }  // ... of the boss dungeon
  void YingDiJieDian();                                   // the camp
  void WaJueDangQianWeiZhi();                             // something may be buried here
  void TiaoZhanJieDian();                                 // the void challenge
  void XiXueGuiYingDiJieDian();                           // the vampires
  void ChuanSongMen();                                    // the portal
  void SuiJiShiJianChuFa();                               // any of the events that come by chance

  void goOn();  // whoever closed the game at a question, an altar or a statue finds it open again

  void ShiJian_ZiDongChuFa();                            // if an event waits for the result of its fight
  static void callOffFight();                            // ... and the game was closed before it was decided
  void XuKongTiaoZhanJieGuo(const std::string& JieGuo);  // "成功" or "失败"
  void XiXueGuiYingDiTiaoZhanJieGuo(const std::string& JieGuo);

  std::vector<std::string> SuiJiShiJian;  // by their names
  Ref<DiLaoManage> diLaoManage;

 private:
  void openAltar(int pieces);
  void celebrate(const std::string& text);
  void regret(const std::string& text);
};
