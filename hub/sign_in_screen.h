// The calendar of the monthly sign-in.
#pragma once

#include <utility>
#include <vector>

#include "platform/controls.h"

class QianDaoJieMian;

// One day.
class QianDaoButton : public Component {
 public:
  void QianDao();

  int Tag = 0;  // its number, from 0
  Ref<Button> button;
  Ref<Image> TuPian;
  Ref<Text> ShuLiang, TianShu;
  Ref<QianDaoJieMian> qianDaoJieMian;
};

class QianDaoJieMian : public Component {
 public:
  void HuoQuDangYueJiangLi();
  void ShuaXinXianShi();
  void LingQu(int Tag);
  void tellWhen();  // the next gift can be taken
  void onSaveChange() override;

  Ref<Object> TiShiKuang;
  Ref<Text> TiShiText, news;
  Ref<QianDaoButton> DaoJuLan;  // the day that is copied
  Ref<Object> FuWuTi;
  std::vector<Ref<QianDaoButton>> jnlist;

 private:
  std::pair<int, int> shown_;  // days claimed, and whether today's is among them
};
