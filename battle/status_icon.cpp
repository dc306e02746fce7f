#include "battle/status_icon.h"

#include "battle/move_controller.h"
#include "battle/unit_details.h"
#include "combat/unit/statuses.h"
#include "platform/cue.h"
#include "platform/game.h"

void ZhuangTaiTuBiao::TuPianJiaZai(const std::string& name) {
  ZhaungTaiTuPian->picture = Game::current().pictures.find("ZhuangTaiTuBiao/" + name, "ZhuangTaiTuBiao/null");
}

void ZhuangTaiTuBiao::XuanZeZhuangTai() {
  if (!moveController) return;
  cue("battle/aim");
  ZhuangTaiJieShao = ZhuangTaiTag < 0 ? "上次攻击命中的次数" : statusText(ZhuangTaiTag);
  if (endsFirst) ZhuangTaiJieShao += "\r\n下次行动前就会解除。";
  moveController->details->XuanZeZhuangTaiJieShao(ZhuangTaiJieShao);
}

COMPONENT(ZhuangTaiTuBiao, XuanZeZhuangTai, ZhaungTaiTuPian, ZhuangTaiCengShu, ZhuangTaiName)
