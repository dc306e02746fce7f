// How many of a thing are used, and what comes of it.
#include <algorithm>

#include "hub/home/book_choice.h"
#include "hub/home/warehouse.h"
#include "inventory/learning.h"
#include "inventory/use.h"
#include "platform/cue.h"
#include "platform/object.h"
#include "platform/scene/layout.h"
#include "platform/scene/markup.h"
#include "store/cells.h"
#include "store/cost.h"
#include "store/record.h"
#include "store/warehouse.h"

void WanJiaCangKu::askForNumber(const std::string& question, int held, int most, const char* what) {
  showPage(DaoJuShuLiangJieMian);
  XinXiJieShaoJieMianText[Told::question]->set(question);
  MaxShuLiang = held;
  ShiYongDaoJuLeiXing = what;
  DaoJuShiYongSlider->setRange(1, static_cast<float>(std::max(most, 1)));
  DaoJuShiYongSlider->setValue(1);
  TiaoZhengShiYongShuLiang();
}

void WanJiaCangKu::XuanZeShiYongDaoJu() {
  if (DaoJuLeiXing == "技能")
    return askForNumber("请选择需要使用的数量(每次最多学习1个技能)...", books::count(DangQianCangKuTaag), 1, "技能");
  const int held = ItemRecord(DangQianDaoJuTag).owned();
  askForNumber("请选择需要使用的数量(每次最多使用50个道具)...", held, std::min(held, consumables::mostAtOnce), "道具");
}

void WanJiaCangKu::JiNengShuZhiHuanJiNengDian() {
  const int held = books::count(DangQianCangKuTaag);
  const int room = consumables::mostSkillPoints() - SavedInt(money::skillPoints);  // more than that would be lost
  if (room < 1) {
    cue("refuse");
    return XinXiJieShaoJieMianText[Told::question]->set(colored("red", "技能点已满，先用掉一些再来置换。"));
  }
  const int most = std::min(held, (room - 1) / books::pointsForOne + 1);
  const std::string worth = "\n一本换" + std::to_string(books::pointsForOne) + "技能点。";
  askForNumber("请选择需要置换的技能书数量..." + worth, held, most, "置换技能书");
}

void WanJiaCangKu::TiaoZhengShiYongShuLiang() {
  ShiYongShuLiang = whole(DaoJuShiYongSlider->value());
  DaoJuShiYongText->set(std::to_string(ShiYongShuLiang) + "/" + std::to_string(MaxShuLiang));
}

void WanJiaCangKu::ShiYongDaoJu() {
  if (ShiYongShuLiang < 1 || MaxShuLiang < 1) return XinXiJieShaoJieMianText[Told::question]->set("使用数量必须>=1个");
  if (ShiYongDaoJuLeiXing == "技能") return JiNengShuShiYong();
  if (ShiYongDaoJuLeiXing != "置换技能书") return XiaoHaoPinShiYong();
  if (!books::exchange(DangQianCangKuTaag, ShiYongShuLiang)) return;
  tell({"已将技能书直换为技能点*" + std::to_string(ShiYongShuLiang * books::pointsForOne)});
  JiNengButton(std::string(CurrentJiNengLeiXing));
}

void WanJiaCangKu::XiaoHaoPinShiYong() {
  if (DangQianDaoJuTag == "ShuXiangA" || DangQianDaoJuTag == "ShuXiangB") {
    backToDetails();
    _jiNengXuanZeJieMian->object().show();
    const std::string_view kind = DangQianDaoJuTag == "ShuXiangA" ? books::active : books::passive;
    return _jiNengXuanZeJieMian->ShengCheng(DangQianDaoJuTag, std::string(kind));
  }
  std::vector<std::string> lines;
  for (int unit = 0; unit < ShiYongShuLiang; ++unit) {
    const consumables::Use use = consumables::use(DangQianDaoJuTag, CurrentNameTag);
    if (unit == 0 && !use.cue.empty()) cue(use.cue);
    if (!use.told.empty()) lines.push_back(use.told);
  }
  tell(lines);
  const int used = DangQianCangKuTaag;
  DaoJuLanButton();
  XuanZhongXianShi(used);  // what is left of it
}

void WanJiaCangKu::tell(const std::vector<std::string>& lines) {
  if (lines.empty()) return;
  results->show();
  // The paper is as long as what there is to tell, and holds ten lines, of which some take two rows.
  paper->layout->height = {.units = std::clamp(65 + 22 * static_cast<float>(lines.size()), 110.0f, 285.0f)};
  layOut(*results, *paper);
  GunDongKuang->toTop();
  rebuild(resultLines, resultLine, resultList, static_cast<int>(lines.size()), Cells{1, {0, -12}, {0, -22}},
          [&](Text& line, int k) { line.set(lines[static_cast<size_t>(k)]); });
}
