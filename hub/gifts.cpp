#include "hub/gifts.h"

#include "platform/cue.h"
#include "platform/random.h"
#include "store/cost.h"
#include "store/saved.h"

namespace {

// What the gift brings, at its first opening; 0 after that.
int open(std::string_view gift, int least) {
  SavedInt opened(gift);
  if (opened != 0) return 0;
  const int gold = rng().between(least, 19999);
  SavedInt(money::gold) += gold;
  opened = 1;
  cue("money");
  return gold;
}

}  // namespace

void HongBaoJieMian::KaiQiHongBao() {
  const int gold = open("LiBao3", 10000);
  WenZiTiShi->set(gold == 0 ? "已经领取过了!\r\n新年快乐呦!"
                            : "恭喜获得了" + std::to_string(gold) + "金币\r\n新年快乐呦!");
}

void HongBaoJieMian::KaiQiLiBao() {
  const int gold = open("LiBao6", 5000);
  WenZiTiShi->set(gold == 0 ? "已经领取过了!\r\n元宵快乐呦!" : "恭喜获得了" + std::to_string(gold) + "金币\r\n元宵快乐!");
}

COMPONENT(HongBaoJieMian, WenZiTiShi, KaiQiHongBao, KaiQiLiBao)
