#include "hub/quests.h"

#include "data/pool.h"
#include "platform/random.h"

namespace {

const TagPool bounties{"MeiRiRenWu_XuanShang"};

constexpr const char* counters[] = {"JiShaShu_MRW",    "ShiFouJiSha_MRW",  "DaKaiBaoXiang_MRW", "JiaoYi_MRW",
                                    "MaoXianDui_MRW",  "HouQinDui_MRW",    "TongGuan_MRW",      "QuanRenWu_MRW",
                                    "ZhiZuoDaoJu_MRW", "JingLian_MRW",     "XiLian_MRW",        "JiaDian_MRW"};

}  // namespace

void quests::beginDay() {
  for (int quest = 0; quest < number; ++quest) claimed(quest) = 0;
  for (const char* counter : counters) SavedInt{counter} = 0;
  bounty() = rng().pick(bounties.all());
}
