// The achievements of the account: 100 deeds in four families, each rewarded once. data/achievements.tsv has them all.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"
#include "store/reward.h"
#include "store/saved.h"

namespace achievements {

struct Family {
  std::string_view word, key;  // a row's state stands under the key and its number
  SavedInt (*counter)();  // what the rows' numbers are compared with; clears are marked by whoever is cleared
  const char* unit;       // of that number
  int rows() const;
};
extern const std::array<Family, 4> families;

// The state of a clear. Each chapter, counted from 0, has 13 in a row from its first one; chapter 5 counts for chapter 1.
inline SavedInt clear(int row) { return SavedInt("TongGuanChengJiu_", row); }
inline constexpr std::array<int, 5> firstClear = {0, 13, 26, 44, 0};

enum State { open, reached, claimed };
SavedInt state(const Family& family, int row);
// Marks the row when enough has been done for it.
void review(const Family& family, int row);
// How much a row asks for; 0 for a clear.
int target(const Family& family, int row);
std::vector<Reward> rewards(const Family& family, int row);
// How many rewards wait.
int waiting(const Family& family);
// False when there is nothing to give.
bool claim(const Family& family, int row);

}  // namespace achievements

class ChengJiuJieMian;

// One row of the list.
class ChengJiuYuZhiTi : public Component {
 public:
  void LingQuJingLi();
  void show();

  std::string ChengJiuLeiXing;
  int ChengJiuTag = 0;
  Ref<Text> ChengJiuBiaoTi, ChengJiuNeiRong, WanChengZhaungTai;
  Ref<Button> ChengJiuButton;
  Ref<Bar> progress;
  Ref<Text> count;
  std::array<Ref<Image>, 4> things;
  std::array<Ref<Text>, 4> amounts;
  Ref<ChengJiuJieMian> chengJiuJieMian;
};

class ChengJiuJieMian : public Component {
 public:
  void TongGuanChengJiuShuaXinXianShi() { list(0); }
  void GongXunChengJiuShuaXinXianShi() { list(1); }
  void DengJiChengJiuShuaXinXianShi() { list(2); }
  void TeShuChengJiuShuaXinXianShi() { list(3); }
  void TongGuanChengJiuXinXi(int tag) { read(0, tag); }
  void GongXunChengJiuXinXi(int tag) { read(1, tag); }
  void DengJiChengJiuXinXi(int tag) { read(2, tag); }
  void TeShuChengJiuXinXi(int tag) { read(3, tag); }
  void TongGuanChengJiuLingQu(int tag) { claim(0, tag); }
  void GongXunChengJiuLingQu(int tag) { claim(1, tag); }
  void DengJiJiuLingQu(int tag) { claim(2, tag); }
  void TeShuChengJiuLingQu(int tag) { claim(3, tag); }
  void goOn();  // to the next reward that waits
  void onFrame() override;

  Ref<::ChengJiuYuZhiTi> ChengJiuYuZhiTi;  // the row that is copied
  Ref<Object> FuWuTi;
  Ref<ScrollView> view;
  Ref<Object> more;  // leads to a reward that waits out of sight
  std::array<Ref<Button>, 4> tabs;
  std::array<Ref<Text>, 4> waiting;  // on each tab, how many rewards wait
  Ref<Object> XinXiTiShiKuang;
  Ref<Text> WenZiTiShi;
  std::vector<Ref<::ChengJiuYuZhiTi>> jnlist;
  std::string ChengJiuMingCheng, ChengJiuJieShao;

 private:
  void list(size_t family);
  void read(size_t family, int tag);
  void claim(size_t family, int tag);
  void showWaiting();
  size_t shown_ = 0;
  bool waits_ = false;
};
