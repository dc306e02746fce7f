#include "hub/arena_stock.h"

#include "platform/random.h"
#include "store/catalogue.h"

namespace {

const TagPool pool{"JingJiChang_ShangPinKu"};

float drawFactor() { return rng().between(0.8f, 3.0f); }

}  // namespace

void arenaShop::restock() {
  const int count = rng().between(10, 29), heirlooms = rng().between(1, 7);
  for (int place = count; place < count + heirlooms; ++place) {
    heirloom(place) = GuDingShuJuHuoQu::ChuanChengZhuangBeiHuoQu();
    heirloomFactor(place) = drawFactor();
    stock(place) = 1;
  }
  heirloomCount() = heirlooms;
  for (int place = 0; place < count; ++place) {
    goods(place) = rng().pick(pool.all());
    goodsFactor(place) = drawFactor();
    stock(place) = rng().between(10, 99);
  }
  goodsCount() = count;
}
