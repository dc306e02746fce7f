#include "hub/arena_stock.h"

#include <algorithm>
#include <cstdint>

#include "platform/random.h"
#include "store/arena.h"
#include "store/catalogue.h"
#include "store/record.h"
#include "store/warehouse.h"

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

int arenaShop::priceOf(int place) {
  if (const std::string tag = offer(place); !isHeirloom(tag))
    return whole(static_cast<float>(ItemRecord(tag).integer("DouJiChangJiangPai")) * goodsFactor(place));
  return whole(20000 * heirloomFactor(place));
}

bool arenaShop::isHeirloom(std::string_view tag) {
  const std::string& kind = ItemRecord(tag).kind();
  return kind == "武器" || kind == "护甲" || kind == "饰品";
}

bool arenaShop::buy(int place, std::string_view tag, int number, int price) {
  const int64_t total = int64_t{price} * number;
  if (arena::trophies() < total) return false;
  arena::trophies() -= static_cast<int>(total);
  const SavedInt left = stock(place);
  left = std::max(0, left - number);  // the shelf may have been renewed since, and hold less there
  if (isHeirloom(tag)) {
    heirlooms::owned(tag) = true;
    heirlooms::inRun(tag) = heirlooms::used;
  } else {
    ItemRecord(tag).owned() += number;
  }
  return true;
}
