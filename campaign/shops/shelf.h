// One thing on the shelves of a shop, or one that the player could sell there.
#pragma once

#include <string>

#include "platform/controls.h"

class DaoJuDian;
class ZhuangBeiDian;

class WuPinLan : public Component {
 public:
  // `LeiXing`: "装备" in the equipment shop, "道具" in the item shop.
  void UpDateShow(const std::string& LeiXing);
  void ChuShou_UpDateShow(const std::string& LeiXing);
  void XuanZhong();
  void mark(bool chosen);

  int WuPinLanTag = 0;            // its line in the stock
  std::string ChuShouJieMianTag;  // the item that can be sold
  std::string WuPinTag;
  std::string WuPinLanLeiXing = "WuPinLanGouMai_";
  int Qianghua = 0, JingLian = 0, DanJia = 0;
  Ref<Text> NameText, JiaGeText, QiangHuaText;
  Ref<Text> helps;  // somebody would be stronger with it
  Ref<Image> sprite;
  Ref<Frame> quality;
  Ref<DaoJuDian> daoJuDian;
  Ref<ZhuangBeiDian> zhuangBeiDian;

 private:
  void show(const std::string& name, Color color, int price);
};
