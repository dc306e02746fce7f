#include "campaign/events/chapter_end.h"

#include "campaign/run/run.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "platform/object.h"

void ShiJian1_11::XiaoHui() {
  run::event(11) = 1;
  findOne<SuiJiFuBen>()->JieShuBenJuZhanYi();
  destroy(object());
}

COMPONENT(ShiJian1_11, XiaoHui)
