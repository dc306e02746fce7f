// Chapter 1: a rebellion at home.
#include "campaign/events/story.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "platform/object.h"

using namespace story;

namespace {

const Story theEnd("ShiJian1_11", [](EventDialog& on) {
  on.title("临湖城之夜");
  on.picture("castle");
  on.tell("司马望倒在了自己的旗下，叛军放下了武器。\n"
          "湖面第一次这么安静，赵国暂时太平了。\n"
          "可是他的案头有一封没写完的信：收信的人，不在东国，也不在赵国。",
          "怎么做?");
  on.leave("战役结束");
  on.atEnd([&on] {
    done(on);
    findOne<SuiJiFuBen>()->JieShuBenJuZhanYi();
  });
});

}  // namespace
