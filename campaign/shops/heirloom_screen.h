// The heirlooms and artifacts of the account, of which a run may take some along: each piece once.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "platform/controls.h"
#include "store/saved.h"

namespace heirlooms {

// How many pieces of this quality, "传承" or "神器", this run has taken.
SavedInt taken(std::string_view quality);
// How many it may take of each, unless its rules set no limit: one more for every three levels of the protagonist.
int allowance();

enum class Answer { done, nothing, usedUp, noRoom };
// Lays a copy of the account's piece into the warehouse of the run.
Answer claim(std::string_view tag);

}  // namespace heirlooms

class ChuanChengJieMian;

// One piece that can be taken along.
class ChuanChengZhuangBeiButton : public Component {
 public:
  std::string ZhuangBeiTag;
  Ref<Image> ZhuangBeiImage;
  Ref<Text> ZhuangBeiXinXi;
  Ref<Frame> ZhuangBeiXiYouDuImage;
  Ref<ChuanChengJieMian> chuanChengJieMian;

  void ShuaXinXianShi();
  void XuanZeZhuangBei();
};

class ChuanChengJieMian : public Component {
 public:
  void ShuaXinXianShi();
  void ShiYongButton(const std::string& ZhuangBeiTag);
  void QueRenShiYongGaiZhaungBei();

  std::string CurrentZhuangBeiTag;
  std::vector<Ref<ChuanChengZhuangBeiButton>> jnlist;

  Ref<ChuanChengZhuangBeiButton> MuTi;
  Ref<Object> FuWuTi;
  std::array<Ref<Text>, 2> ShiYongShuLiang;  // how many may still be taken
  Ref<Object> unlimited, nothingYet;
  Ref<Object> TiShiKuang, TishiKuang;  // the limit is reached; what came of it
  Ref<Text> TiShiXinXi, TishiKuangText;
  Ref<Object> QueRenShiYongJieMian;
  struct Told { enum { name, type, numbers, traits = 10, refined }; };
  std::array<Ref<Text>, 12> QueRenShiYongJieMianText;  // there are eight numbers
  Ref<Text> neededLevel;
  Ref<Button> KeShiYongButton;
  Ref<Object> TiShiJieMian;  // shown at the first visit
  Ref<Object> mark;          // on the piece that is shown
};
