#include "startup/data_components.h"

#include "data/tables.h"
#include "startup/new_game.h"
#include "startup/table_order.h"
#include "store/catalogue.h"
#include "store/warehouse.h"

void DataManagement::JinRuDuQu() {
  if (const SavedInt asked("NewGAME"); asked == 1) {
    asked = 0;
    NewGames();
  }
  writeTables();
  jueses = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQuA();
}

void DataManagement::NewGames() {
  PlayerData();
  DrugData();
  writeTables();
  jueses = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQuA();
}

void DataManagement::PlayerData() { writeNewPlayer(); }
void DataManagement::DrugData() { writeNewItems(); }
void DataManagement::ChuShiHuaDate() {
  refreshHeroes();
  jueses = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQuA();
}

void DataManagement::SkillDate() { writeTable("skills"); }
void DataManagement::BuDuiXunLianData() { writeTable("trainings"); }
void DataManagement::ZhiYeChengZhang() { writeTable("professions"); }
void DataManagement::TianFuShuXingJiaCheng() { writeTable("talents"); }
void DataManagement::PLAYEYZhungBeiCaiLiao() {
  writeTable("recipes");
  writeTable("materials");
}
void DataManagement::BeiDongJieShaoDate() { writeTable("passives"); }
void DataManagement::DATA() { writeTable("heroes"); }
void DataManagement::ChongWuData() { writeTable("beasts"); }
void DataManagement::ZhaoHuanHu() { writeTable("monsters"); }
void DataManagement::JianZhuWu() { writeTable("buildings"); }
void DataManagement::KePoHuaiWu() { writeTable("objects"); }
void DataManagement::DrugData_JiBen() { writeTable("consumables"); }
void DataManagement::ZhuangBeiCiTiao() { writeTable("traits"); }

void ChapterUnits::ShuJuHuoQu() { writeTable(table_); }

void ZhaungBeiShuJu::ChuShiHua() { writeGear(); }
void ZhaungBeiShuJu::EquipDate() { writeTable("special_weapons"); }
void ZhaungBeiShuJu::WuQi() { writeTable("basic_weapons"); }
void ZhaungBeiShuJu::HuJiaDate() { writeTable("armour"); }
void ZhaungBeiShuJu::ShiPinDaTe() { writeTable("accessories"); }
void ZhaungBeiShuJu::PinZhiFuZhi() { heirlooms::rollFirstRefinements(); }

COMPONENT(DataManagement, jueses, JinRuDuQu, NewGames, PlayerData, DrugData, ChuShiHuaDate, SkillDate, BuDuiXunLianData,
          ZhiYeChengZhang, TianFuShuXingJiaCheng, PLAYEYZhungBeiCaiLiao, BeiDongJieShaoDate, DATA, ChongWuData,
          ZhaoHuanHu, JianZhuWu, KePoHuaiWu, DrugData_JiBen, ZhuangBeiCiTiao)
COMPONENT(ROLEDATA_1, ShuJuHuoQu)
COMPONENT(ROLEDATA_2, ShuJuHuoQu)
COMPONENT(ROLEDATA_3, ShuJuHuoQu)
COMPONENT(ROLEDATA_4, ShuJuHuoQu)
COMPONENT(ROLEDATA_5, ShuJuHuoQu)
COMPONENT(ZhaungBeiShuJu, ChuShiHua, EquipDate, WuQi, HuJiaDate, ShiPinDaTe, PinZhiFuZhi)
