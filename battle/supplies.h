// Both armies at a glance, in the top bar: names, war funds, provisions and strength. Each phase begins with a meal.
#pragma once

#include <array>
#include <string>

#include "platform/controls.h"

class Supplies : public Component {
 public:
  void onStart() override;
  void onFrame() override;
  void GoldShowUpdate();
  // What a phase eats. Without food, the army starves.
  void JunLiangUpdate();
  void E_JunLiangUpdate();
  void JunZiZengJia(int ZengJiaJunZi);  // war funds for the player ...
  void JunZiHuoQu(int JunZi);           // ... which float beside them for a moment

  int WanJiaDuanLiangHuiHe = 0;  // for how many rounds the player's army has starved

  struct Line {
    enum { ourName, theirName, ourCount, theirCount, funds, food, fundsGained, foodEaten };
    enum { theirFunds = 8, theirFood = 10, theirFoodEaten, ourStrength, theirStrength };
  };
  std::array<Ref<Text>, 14> ZhanDouShaungFangInterText;
  Ref<Bar> ShuangFangZhanLiDuiBi;

 private:
  void popUp(size_t element, const std::string& text);
};
