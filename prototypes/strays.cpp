#include "prototypes/strays.h"

#include <algorithm>
#include <numbers>

#include "data/tables.h"
#include "platform/game.h"
#include "platform/log.h"
#include "platform/web/web_request.h"
#include "store/record.h"

// --- The time from a page -----------------------------------------------------------------------------------------

std::string NetworkTime::usualAddress() { return records("services").getString("time-page"); }

void NetworkTime::GetWebTime() {
  diary::note("开始获取服务器...地址是:" + address);
  request = std::make_shared<WebRequest>(address);
}

void NetworkTime::onFrame() {
  if (!request) return;
  const std::optional<bool> arrived = request->advance();
  if (!arrived) return;
  const std::string data = *arrived ? request->header("DATA") : "";
  request.reset();
  if (!*arrived) return;
  if (data.empty()) return diary::error("没有获取到key为DATA对应的value值...");
  diary::note("返回值为..." + data);
}

// --- Early screens ------------------------------------------------------------------------------------------------

void PlotScript::showLine() {
  const auto line = static_cast<size_t>(isPlay++);
  Dialogue->text = PlotTEXT[line];
  const std::string face = line < PlotAVATAR.size() ? PlotAVATAR[line] : "";
  Avatar->picture = Game::current().pictures.find("TouXiang/" + face, "TouXiang/Null");
}

void PlotScript::StartPlot() {
  const Key seen(PlayTag, "_IFS");
  IFS = store().getInt(seen);
  // Whether a line was left.
  const auto next = [this] {
    const bool left = isPlay < static_cast<int>(PlotTEXT.size());
    Cavas->show(left);
    if (left) showLine();
    return left;
  };
  const bool toldAgain = !ifLoopPlot && Cavas->shown();
  if ((IFS == 0 || toldAgain) && !next() && !ifLoopPlot) {
    IFS = 1;
    store().setInt(seen, 1);
  }
  if (ifLoopPlot) next();
}

void PlotScript::PlotDialogue() {
  isPlay = 0;
  Cavas->show();
  if (!PlotTEXT.empty()) showLine();
}

void ZMKManager::onStart() {
  if (store().getInt(Key(NameTag, "_IFGM")) == 1) object().hide();
}

void ZMKManager::ZhaoMuButton() {
  if (store().getInt("PLAYEY_MONEY") < Gold) return;
  store().setInt(Key(NameTag, "_IFGM"), 1);
  object().hide();
  diary::note(Record(NameTag).text("NAME") + "招募成功");
}

void PlayerShoping::ShowImage() {
  JiaGeShow->text = "价格:" + std::to_string(JiaGe);
  NAME->text = names;
  PlayerButton->setName(nameTag);
}

void CityVariable::DataLoding() {
  const Record city(NameTag);
  Name = city.text("NAME");
  ShiLiTag = city.text("Country");
  ShangYe = city.integer("ShangYe");
  NongYe = city.integer("NongYe");
  RenKou = city.integer("RenKou");
  JunDui = city.integer("JunDui");
}

void CityVaribelShow::ImageShow() {
  const CityVariable& city = *CurrrentCity->get<CityVariable>();
  const auto number = [](double value) { return std::to_string(whole(value)); };
  Name->text = city.Name;
  ShangYe->text = "商业:" + number(city.ShangYe);
  NongYe->text = "农业:" + number(city.NongYe);
  RenKou->text = "人口:" + number(city.RenKou);
  JunDui->text = "军队:" + number(city.JunDui);
  JinShou->text = "金收入:" + number(1.0 * city.ShangYe * (city.RenKou / 1000));
  LiangShou->text = "粮收入:" + number(1000.0 * city.NongYe);
}

void PlayerData::AddHero() {
  P = store().getInt("PL") + 1;
  const Key hero("P", P);
  store().setString(hero, AddHeroName);
  diary::note(store().getString(hero) + std::to_string(P));
  store().setInt("PL", P);
}

void PlayerData::GetHeroData() {
  diary::note("P=" + std::to_string(P));
  for (int i = 0; i <= P && i < static_cast<int>(Heros.size()); ++i)
    Heros[static_cast<size_t>(i)] = store().getString(Key("P", i));
}

// --- Tries --------------------------------------------------------------------------------------------------------

void shiyan::onStart() {
  sunset1 = object();
  sunrise = object().worldPlace();
  sunset = sunrise + Vec2{100, 0};
  startTime = Game::current().seconds();
}

// Turned from one direction to the other the shorter way round, with a length between both.
static Vec2 swung(Vec2 from, Vec2 to, float part) {
  constexpr float full = 2 * std::numbers::pi_v<float>;
  const float start = std::atan2(from.y, from.x);
  const float angle = start + std::remainder(std::atan2(to.y, to.x) - start, full) * part;
  return Vec2{std::cos(angle), std::sin(angle)} * std::lerp(from.length(), to.length(), part);
}

void shiyan::onFrame() {
  const auto passed = static_cast<float>(Game::current().seconds() - startTime);
  const float part = passed < journeyTime ? passed / journeyTime : 1;
  const Vec2 middle = (sunrise + sunset) / 2 - Vec2{0, 1};
  object().setWorldPlace(middle + swung(sunrise - middle, sunset - middle, part));
}

void ShuBiaoController::onStart() { Game::current().display.cursor = texture; }

void Sence1ButtonController::Exit() { Game::current().display.quit = true; }

COMPONENT(NetworkTime, address, GetWebTime)
COMPONENT(PlotScript, PlayTag, ifLoopPlot, PlotTEXT, PlotAVATAR, Cavas, Dialogue, Avatar, StartPlot, PlotDialogue)
COMPONENT(ZMKManager, NameTag, Gold, ZhaoMuButton)
COMPONENT(ZhaoMuHeroInFormation, NameTag, Gold, DianGold, ZhaoMuText)
COMPONENT(PlayerShoping, JiaGe, JiaGeShow, names, NAME, nameTag, PlayerButton, YiGuYong, ShowImage, Shoping)
COMPONENT(CityVariable, NameTag, YingXiong, DataLoding)
COMPONENT(CityVaribelShow, ShangYe, NongYe, JinShou, LiangShou, JinQian, LiangShi, RenKou, JunDui, Name, CurrrentCity,
          ImageShow)
COMPONENT(PlayerData, Heros, GetHeroData)
COMPONENT(shiyan, sunrise1, journeyTime)
COMPONENT(ShuBiaoController, texture)
COMPONENT(Sence1ButtonController, Exit, StartButtonController)
COMPONENT(RolaImageShowVariable, IsBenTy, isZhunBei)
COMPONENT(RoleGameManager, Roles)
COMPONENT(MapAttribbute, MapTag, MapName, MapClear, MapBGMTag, CamereLock, RestData)
COMPONENT(EquipInfomation, equipTag)
COMPONENT(JueSeDuiWuPaiXu)
COMPONENT(RoundController)
