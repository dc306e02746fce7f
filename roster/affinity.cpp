#include "roster/affinity.h"

#include "data/tables.h"

void affinity::begin() {
  writeTable("affinity");
  SavedInt("DuiHuaWanCheng") = 0;
}

COMPONENT(HaoGanDuShuJu, HaoGanDuDaTa)
