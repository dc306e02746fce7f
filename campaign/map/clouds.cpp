#include "campaign/map/clouds.h"

#include "platform/game.h"
#include "platform/object.h"

namespace {

constexpr float edge = 400;  // of the spawner's own units: where they come from
constexpr float far = 400;   // in the world, where nobody sees them go

}  // namespace

void ZhanYiYunDongHua::onStart() {
  Random& looks = Game::current().looks;
  int clouds = 0;
  do {
    ChuangJianYun();
  } while (++clouds < looks.between(1, 4));
}

void ZhanYiYunDongHua::ChuangJianYun() {
  Random& looks = Game::current().looks;
  const Ref<Object> kind = looks.pick(YunWuTi);
  if (!kind) return;
  const bool fromRight = looks.between(0, 99) <= 50;
  const float height = static_cast<float>(looks.between(-99, 98));
  const Ref<Object> cloud = create(kind, object(), {fromRight ? edge : -edge, height});
  cloud->get<YunYuZhiTi>()->KaiShiXingDong({fromRight ? -far : far, cloud->worldPlace().y});
}

void YunYuZhiTi::KaiShiXingDong(Vec2 MuBiao) { object().moveAt(1, MuBiao, this, "ISDestination"); }
void YunYuZhiTi::ISDestination() { destroy(object()); }

COMPONENT(ZhanYiYunDongHua, YunWuTi, ChuangJianYun)
COMPONENT(YunYuZhiTi, ISDestination)
