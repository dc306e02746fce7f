// Clouds that drift over the map of a campaign.
#pragma once

#include <vector>

#include "platform/component.h"

class ZhanYiYunDongHua : public Component {
 public:
  std::vector<Ref<Object>> YunWuTi;  // kinds of clouds

  void onStart() override;  // one to four come
  void ChuangJianYun();
};

class YunYuZhiTi : public Component {
 public:
  void KaiShiXingDong(Vec2 MuBiao);
  void ISDestination();
};
