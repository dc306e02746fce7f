#include "battle/start_panel.h"

#include <algorithm>

#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/party.h"
#include "battle/zhang_1.h"
#include "combat/star_soul.h"
#include "platform/game.h"
#include "roster/portraits.h"
#include "store/account.h"
#include "store/battle.h"
#include "store/player_name.h"
#include "store/run.h"

namespace {

struct Terrain {
  std::string_view word, text;
};
constexpr Terrain terrains[] = {
    {"野战_荒地", "战场地形:荒地战场\r\n荒地战场没有复杂的地形结构,只有无尽的荒漠,是各类兵种联合作战的绝佳场地"},
    {"军营", "战场地形:军营\r\n军营是重要的军事据点,拥有数量众多的箭塔和优秀的防护结构,易守难攻."},
    {"野战_草地", "战场地形:草地平原\r\n一览无余的平原最适合大规模军队作战,抢占草丛地形可以获得一定的优势"},
    {"城",
     "战场地形:城池\r\n拥有坚固的城墙和厚实的城门,数量众多的防御箭塔令敌人闻之胆寒,进攻之前一定要准备攻城器械,"
     "否则战斗会很吃力"},
    {"吸血鬼城", "战场地形:城池\r\n拥有坚固的城墙,但是没有城门"},
    {"樱花之地", "战场地形:樱花之地\r\n这是一个漫天飞舞樱花之地"},
    {"据点", "战场地形:据点\r\n据点是重要的军事据点."},
    {"森林",
     "战场地形:森林\r\n森林中具有较为复杂的地形和多样的生物结构,利用地形可以很好的阻挡敌人进攻,"
     "建议使用法师或远程单位作为主要输出"},
    {"农场", "战场地形:农场\r\n农场是重要的军粮产地,但是没有防御功能,在这里战斗考验的是队伍的战斗力和主将的指挥能力"},
    {"碉堡",
     "战场地形:碉堡\r\n碉堡的大炮是最具威慑力的设施,并且自身也具有强大的防护效果,"
     "为防守方提供优秀的火力支援同时还能分担一定的进攻压力"},
    {"关隘", "战场地形:关隘\r\n拥有坚固的城墙和具有强大穿透效果的巨弩,只要把控好唯一的入口,就能做到以少胜多的效果"},
    {"瞭望塔",
     "战场地形:瞭望塔\r\n瞭望塔可以为防守方提供强大远程支援,对于进攻方来说需要有人能够吸引火力为队友提供输出空间"},
    {"山地",
     "战场地形:山地\r\n山地是具有复杂的地形的战场,弓箭手和火器单位很难发挥作用,还需要时刻注意敌人迂回包围,"
     "主要以近战肉搏保护法师定点输出进行作战"},
};

constexpr const char* dungeonText =
    "战场地形:地牢\r\n地牢汇集了从异界裂缝传送过来的各种强大怪物,不仅带来了危险同时也带来了宝藏,"
    "越深入地牢怪物也越来越强大,宝物也会更加稀有和丰富";

// Nobody yet where he is drawn as the fight begins.
std::string knownCommander() {
  const std::string tag = battle::commander();
  return kind::arena() || tag == "NULL" ? "" : tag;
}

std::string commanderLine() {
  const std::string tag = knownCommander();
  return "主将 " + (tag.empty() ? "未知" : Record(tag).text("NAME")) + " Lv" + std::to_string(battle::level());
}

// Whether he covers half of what he has lost with a new shield in each round, so that nobody wears him down.
bool shieldsHimself(const Record& commander) {
  constexpr int warriorsSoul = 72;
  for (int k = 0; commander.has("BeiDong", k); ++k)
    if (commander.integer("BeiDong", k) == warriorsSoul) return true;
  return false;
}

std::string_view adviceNow() {
  if ((kind::defence() || kind::attack()) && shieldsHimself(Record(battle::commander().get())))
    return "敌军主将每回合都会补上护盾。零敲碎打没用，全军同一回合打他。";
  const bool towers = battle::towers(battle::land().get());
  if (kind::defence())
    return towers ? "工事听你的号令。等敌人来，挡在前面：倒一座，少说几千军资，碉楼要上万。" : "敌人会自己走过来。站稳了，等他们进射程。";
  if (!kind::attack()) return "";
  if (starSoul::starves(Record(battle::commander().get())))
    return "城里的将领不会先动，主将的甲砍不穿。收拾完走出来的士兵，等将领饿软了，一起扔炸弹。";
  // Everybody eats as much as he has health.
  if (battle::grain() < 2000 * (battle::soldiers() + 1)) return "敌军没多少粮食。你的粮够吃，就先拖几回合，等他们饿软了再打。";
  if (battle::land() == "城") return "城里的将领不会先动。收拾完走出来的士兵，再去碰他们。";
  if (towers) return "工事帮守军打你。把人引出来，离远些再动手，主将出来就先打他。";
  return "先收拾冲过来的士兵。将领只站着看几回合，一个挨打，全都出动。";
}

}  // namespace

void ZhanDouKaiShiJieMian::StartZhanDouJieMian() {
  // Whoever has won a campaign knows the night.
  const bool dark = !kind::dungeon() && run::daylight() == run::moon && account::victories() == 0;
  advice->set(std::string(adviceNow()) + (dark ? "夜里，走近才看见敌人，那一步撤不回。" : ""));
  Pictures& pictures = Game::current().pictures;
  const auto line = [this](size_t k, const std::string& text) { ZhanDouKaiShiText[k]->text = text; };
  const auto TouXiangShow = [this](const std::string& tag, size_t side) {
    ZhanDouKaiShiZhuJiangTouXiang[side]->picture = portraitOf(tag);
  };
  const auto namedPortrait = [&](size_t side, const std::string& name) {
    ZhanDouKaiShiZhuJiangTouXiang[side]->picture = pictures.find("TouXiang/" + name, "TouXiang/Null");
  };
  const std::string& terrain = battle::land().get();  // a duel is fought wherever its event says
  if (kind::dungeon()) {
    const dungeon::Cell cell{battle::dungeonCell()};
    const bool event = battle::wanted() != 1;
    const std::string level =
        " Lv" + std::to_string(event ? Zhang_1::eventLevel() : int{cell.level()});
    const std::string boss = event ? battle::namedFoe(0) : cell.boss();
    line(0, "玩家");
    namedPortrait(0, "玩家");
    line(1, playerName().get() + " Lv" + std::to_string(dungeon::Member{0}.level()));
    line(2, "地牢敌人");
    line(3, (boss.empty() ? std::string("随机敌人") : Record(boss).text("NAME")) + level);
    if (boss.empty()) {
      namedPortrait(1, "随机敌人");
    } else {
      TouXiangShow(boss, 1);
    }
    line(4, event || boss.empty() ? "目标:消灭所有敌人!" : "目标:消灭所有敌人!或击败敌人首领!");
    ZhangChangDiXingXianShi->text = dungeonText;
    panelPicture->picture = pictures.find("JuDianBeiJing/地牢");
  } else {
    const std::string leader = party::tag(0);
    const std::string leaderLine =
        (leader.empty() ? std::string() : Record(leader).text("NAME")) + " Lv" + std::to_string(party::level(0));
    const std::string commander = knownCommander();
    const size_t enemys = kind::defence() ? 0 : 1, players = 1 - enemys;
    TouXiangShow(leader, players);
    if (commander.empty()) {
      namedPortrait(enemys, "暂无");
    } else {
      TouXiangShow(commander, enemys);
    }
    line(enemys * 2, battle::power().get());
    line(enemys * 2 + 1, commanderLine());
    line(players * 2, run::ourPower());
    line(players * 2 + 1, (players == 0 ? "主将 " : "") + leaderLine);
    line(4, "目标:消灭所有敌人!或击败敌人主将!");
    const auto known = std::ranges::find(terrains, terrain, &Terrain::word);
    ZhangChangDiXingXianShi->text = known == std::end(terrains) ? "-" : std::string(known->text);
    panelPicture->picture = pictures.find("JuDianBeiJing/" + (terrain.empty() ? "null" : terrain));
  }
  for (size_t side = 0; side < 2; ++side)
    ZhanDouShaungFangQiZhi[side]->picture = mainManagerController->banner((side == 0) != kind::defence());
  sibling<Animator>()->set("chuxian", true);
}

void ZhanDouKaiShiJieMian::close(const std::string& screen) {
  sibling<Animator>()->set("chuxian", false);
  sibling<Animator>()->set("tuichu-" + screen, true);
  ZhanDouKaiShiJieMianBeiJing->object().order = 100;
  ZhanDouKaiShiJieMianBeiJing->set("tuichu", true);
}

void ZhanDouKaiShiJieMian::skip() {
  object().hide();
  looks::hide(ZhanDouKaiShiJieMianBeiJing->object());
}

void ZhanDouKaiShiJieMian::BoFang() {
  if (audio) audio->playOnce(clip, 1.5f);
}

COMPONENT(ZhanDouKaiShiJieMian, advice, BoFang, ZhanDouKaiShiJieMianBeiJing, ZhanDouKaiShiText,
          ZhanDouKaiShiZhuJiangTouXiang, ZhanDouShaungFangQiZhi, ZhangChangDiXingXianShi, audio, clip,
          mainManagerController, panelPicture)
