// How close some heroes are to the protagonist. Each run begins anew: data/affinity.tsv says with what.
#pragma once

#include "platform/component.h"
#include "store/saved.h"

namespace affinity {

inline SavedInt of(std::string_view hero) { return SavedInt(hero, "_HaoGan"); }  // the steps that were won
// The reward that was chosen for one of them; 0: none yet.
inline SavedInt choice(std::string_view hero, int step) { return SavedInt(hero, "_HaoGanXiaoGuo", step, "_YiXuanZe"); }
void begin();

}  // namespace affinity

// The same for scenes; it stands on the town's object.
class HaoGanDuShuJu : public Component {
 public:
  void HaoGanDuDaTa() { affinity::begin(); }
};
