#include "startup/data_components.h"

#include "data/tables.h"
#include "inventory/warehouse.h"
#include "startup/table_order.h"

void ChapterUnits::ShuJuHuoQu() { writeTable(table_); }

void ZhaungBeiShuJu::ChuShiHua() { writeGear(); }
void ZhaungBeiShuJu::EquipDate() { writeTable("special_weapons"); }
void ZhaungBeiShuJu::WuQi() { writeTable("basic_weapons"); }
void ZhaungBeiShuJu::HuJiaDate() { writeTable("armour"); }
void ZhaungBeiShuJu::ShiPinDaTe() { writeTable("accessories"); }
void ZhaungBeiShuJu::PinZhiFuZhi() { heirlooms::rollFirstRefinements(); }

COMPONENT(ROLEDATA_1, ShuJuHuoQu)
COMPONENT(ROLEDATA_2, ShuJuHuoQu)
COMPONENT(ROLEDATA_3, ShuJuHuoQu)
COMPONENT(ROLEDATA_4, ShuJuHuoQu)
COMPONENT(ROLEDATA_5, ShuJuHuoQu)
COMPONENT(ZhaungBeiShuJu, ChuShiHua, EquipDate, WuQi, HuJiaDate, ShiPinDaTe, PinZhiFuZhi)
