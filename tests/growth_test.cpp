// How heroes grow in a campaign: what they learn, and which classes they take up.
#include <gtest/gtest.h>

#include <set>

#include "campaign/members/character_panel.h"
#include "data/tables.h"
#include "roster/classes.h"
#include "roster/lessons.h"
#include "tests/campaign.h"

namespace {

struct Camp {
  Camp() {
    beginNewGame();
    beginRun();
  }
  // A hero of this record in place 1, as he joins.
  roster::Member hero(std::string_view tag, int level = 1) {
    roster::freeSlot(1);
    GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(tag, level);
    return roster::Member(1);
  }
  Game game;
};

lessons::Lesson lessonIn(int skill, int page) {
  for (const lessons::Lesson& lesson : lessons::onPage(page))
    if (lesson.skill == skill) return lesson;
  ADD_FAILURE() << "nobody teaches " << skill;
  return {};
}

void rich() {
  run::funds() = 1000000;
  ItemRecord("JiNengShu").owned() = 100;
}

std::vector<std::string> heroTags() {
  std::vector<std::string> heroes;
  for (const std::string_view tag : table("heroes").tags())
    if (lessons::pageFor(Record(tag)) != lessons::noPage) heroes.emplace_back(tag);
  return heroes;
}

}  // namespace

TEST(Lessons, LeadSomewhereOnEveryPage) {
  Camp camp;
  for (int page = 0; page < lessons::pages; ++page) {
    const auto all = lessons::onPage(page);
    EXPECT_GE(all.size(), 10u);
    EXPECT_LE(all.size(), 15u);
    // What the classes of this weapon bring, and who teaches the rest.
    std::set<int> brought;
    std::set<std::string> masters;
    for (const classes::Path& path : classes::paths) {
      store().setString("X_WeaponType", ProfessionRecord(path.steps[0]).weaponType());
      store().setString("X_PRO", path.steps[0]);
      if (lessons::pageFor(Record("X")) != page) continue;
      masters.emplace(path.steps[2]);
      for (const std::string_view step : path.steps)
        for (int k = 0; ProfessionRecord(step).skill(k) != 0; ++k) brought.insert(ProfessionRecord(step).skill(k));
    }
    for (const lessons::Lesson& lesson : all) {
      SCOPED_TRACE("page " + std::to_string(page) + ", " + SkillRecord(lesson.skill).name());
      EXPECT_FALSE(SkillRecord(lesson.skill).name().empty());
      EXPECT_GT(lesson.funds, 0);
      EXPECT_NE(std::ranges::find(lessons::levels, lesson.level), lessons::levels.end());
      EXPECT_TRUE(lesson.profession.empty() || masters.contains(lesson.profession)) << "who goes on loses the chance";
      if (lesson.after == 0) continue;
      const auto before = std::ranges::find(all, lesson.after, &lessons::Lesson::skill);
      if (before == all.end()) {
        EXPECT_TRUE(brought.contains(lesson.after)) << "nobody can know " << lesson.after;
      } else {
        EXPECT_TRUE(before->row == lesson.row && before->level < lesson.level);
      }
      for (const lessons::Lesson& other : all)
        EXPECT_TRUE(other.skill == lesson.skill || SkillRecord(other.skill).integer("TiHuan") != lesson.after)
            << SkillRecord(other.skill).name() << " closes this path";
    }
  }
}

// A page lets nobody down: each hero has a first lesson on the second day.
TEST(Lessons, SuitEveryHero) {
  Camp camp;
  for (const std::string& tag : heroTags()) {
    SCOPED_TRACE(tag);
    run::funds() = 3000;
    ItemRecord("JiNengShu").owned() = 0;
    roster::Member hero = camp.hero(tag);
    if (!isHero(hero.record())) continue;
    EXPECT_GT(lessons::inReach(hero), 0);
  }
}

TEST(Lessons, AreLearnedOnceAndPaidOnce) {
  Camp camp;
  const roster::Member hero = camp.hero("ShenXinYue", 8);
  const int page = lessons::pageFor(hero.record());
  rich();
  const lessons::Lesson first = lessonIn(120, page), second = lessonIn(124, page);
  EXPECT_NE(lessons::objection(hero, second).find("需要掌握前置技能"), std::string::npos);
  hero.skill(0) = 77;
  hero.skill(4) = 1;
  EXPECT_EQ(lessons::learn(hero, first).says,
            "已掌握了<color=green>剑术I</color>技能,并替换了技能<color=green>剑术</color>");
  EXPECT_EQ(hero.skill(4), 120);
  EXPECT_EQ(run::funds(), 1000000 - first.funds);
  EXPECT_TRUE(lessons::learn(hero, second).learned);
  EXPECT_EQ(hero.skill(4), 124);

  // Nothing is paid for what he knows, has outgrown, or cannot have.
  const int funds = run::funds(), books = ItemRecord("JiNengShu").owned();
  EXPECT_FALSE(lessons::learn(hero, second).learned);
  EXPECT_FALSE(lessons::learn(hero, first).learned);
  EXPECT_FALSE(lessons::learn(hero, lessonIn(43, page)).learned);
  hero.level() = 1;
  EXPECT_EQ(lessons::learn(hero, lessonIn(118, page)).says, "我的等级还不足以学习这个技能.");
  EXPECT_EQ(run::funds(), funds);
  EXPECT_EQ(ItemRecord("JiNengShu").owned(), books);

  run::funds() = 100;
  EXPECT_EQ(lessons::objection(hero, lessonIn(340, page)), "军资或技能书数量不足,无法学习这个技能.");

  // Whoever knows twelve skills can only better them.
  rich();
  hero.level() = 4;
  for (int k = 0; k < roster::skillSlots; ++k)
    if (hero.skill(k) == 0) hero.skill(k) = 300 + k;
  EXPECT_FALSE(lessons::learn(hero, lessonIn(4, page)).learned);
  EXPECT_EQ(run::funds(), 1000000);
  EXPECT_TRUE(lessons::learn(hero, lessonIn(121, page)).learned);

  const roster::Member rider = camp.hero("ZhaoYun", 22);
  for (const int skill : {127, 133, 145}) EXPECT_TRUE(lessons::learn(rider, lessonIn(skill, 2)).learned);
  EXPECT_FALSE(lessons::learn(rider, lessonIn(127, 2)).learned) << "his path began with it";
}

TEST(Classes, KnowWhoMayFollow) {
  const struct {
    const char *from, *to, *says;
    int level, stage;
  } cases[] = {{"JianShi", "JianXia", "角色等级没到10级!", 9, 0},
               {"JianShi", "JianXia", "角色可转职", 10, 1},
               {"JianShi", "JianSheng", "角色不能转到此职业。沿着线，一级一级地转。", 30, 0},
               {"ShuShi", "ZhaoHuanShi", "角色可转职", 10, 1},
               {"JianXia", "JianSheng", "角色等级没到22级!", 21, 0},
               {"JianXia", "JianSheng", "角色可转职", 22, 2},
               {"JianXia", "JianMo", "角色不能转到此职业。沿着线，一级一级地转。", 22, 0},
               {"JianSheng", "JianSheng", "该角色无法转职!", 30, 0},
               {"ZhongZhuangFangHuZhe", "BiHuZhe", "角色等级没到10级", 3, 0},
               {"WuZhe", "JianXia", "该角色无法转职!", 30, 0}};
  for (const auto& each : cases) {
    const classes::Verdict verdict = classes::judge(each.from, each.level, each.to);
    EXPECT_EQ(verdict.says, each.says) << each.from << " " << each.to;
    EXPECT_EQ(verdict.stage, each.stage);
  }
}

TEST(Classes, ChangeWhatBelongsToThem) {
  Camp camp;
  const roster::Member hero = camp.hero("ShenXinYue", 10);
  Piece leather("LiangChanPiJia", 104, 2);
  leather.traits = {3, 0, 0, 0};
  leather.growth[0] = 7;
  hero.gear("JueSeHuJia").write(leather);
  const SavedInt proofs = ItemRecord("YingXiongZhiZheng").owned();
  proofs = 0;
  EXPECT_NE(classes::change(hero, "JianXia").says.find("转职所需材料不足!"), std::string::npos);
  EXPECT_EQ(hero.profession(), "JianShi");
  proofs = 1;
  EXPECT_EQ(classes::change(hero, "JianSheng").says, "请正确选择!");
  EXPECT_EQ(proofs, 1);

  EXPECT_TRUE(classes::change(hero, "JianXia").changed);
  EXPECT_EQ(proofs, 0);
  EXPECT_EQ(hero.profession(), "JianXia");
  EXPECT_TRUE(lessons::knows(hero, 3));
  std::multiset<int> passives;
  for (int k = 0; k < roster::passiveSlots; ++k) passives.insert(hero.passive(k));
  EXPECT_EQ(passives, (std::multiset<int>{0, 0, 34, 75, 242})) << "his own one, and those of the class";
  EXPECT_TRUE(hero.gear("JueSeHuJia").empty());
  EXPECT_EQ(warehouseCell(0).read(), leather);

  // A stronger form that is known already stays.
  const roster::Member swordsman = camp.hero("YingLuo", 22);
  swordsman.skill(3) = 122;
  classes::take(swordsman, "JianXia");
  EXPECT_FALSE(lessons::knows(swordsman, 3));

  // 真.魔焰斩 is two steps from 裁魔斩, which comes back.
  swordsman.skill(3) = 125;
  classes::take(swordsman, "JianMo");
  EXPECT_TRUE(lessons::knows(swordsman, 59));
}

TEST(Classes, LeaveWhoeverWieldsTwoHisSecondWeapon) {
  Camp camp;
  const roster::Member hero = camp.hero("BingLian", 10);
  const Place second = hero.gear("JueSeHuJia");
  const Piece blade = second.read();
  EXPECT_EQ(GearRecord(blade.tag).type(), "刀") << "she joins with both of hers";
  classes::take(hero, "RenZhe");
  EXPECT_EQ(second.read(), blade);

  // Armour of another type goes, even if anybody can wear it.
  const roster::Member swordsman = camp.hero("ShenXinYue", 10);
  const Place armour = swordsman.gear("JueSeHuJia");
  armour.write(Piece("RongYaoZhanYi", 100));
  classes::take(swordsman, "JianXia");
  EXPECT_TRUE(armour.empty());
}

// A player finds the lesson, sees what it costs and brings, and has it; then his hero takes up a class.
TEST(Lessons, AreAFewPressesAway) {
  Player player;
  beginNewGame();
  beginRichRun();
  SavedInt("JueSeXinXiTiShi") = 1;
  const roster::Member hero(0);
  player.open("senceB");
  player.press("show campaign_menu");
  player.press("roster/JueSeZhuangBei.OpenZhaungBei_KuaiSu");
  player.press("RoleInformation.DaKaiJiNengXueXiJieMian");
  player.pressText("二连斩.破甲");
  EXPECT_TRUE(player.sees("替换 二连斩"));
  EXPECT_TRUE(player.sees("3500军资和技能书*1"));
  const int funds = run::funds();
  player.press("JiNengXueXi.QueRenXueXi");
  EXPECT_TRUE(lessons::knows(hero, 121) && !lessons::knows(hero, 2));
  EXPECT_EQ(run::funds(), funds - 3500);
  EXPECT_TRUE(player.sees("技能书剩余:19"));
  EXPECT_FALSE(player.canPress("JiNengXueXi.QueRenXueXi"));
  player.pressText("二连斩.破甲");
  EXPECT_FALSE(player.sees("转职剑士")) << "he needs nothing more for it";
  hero.skill(0) = 124;
  for (const int weaker : {1, 0}) {  // he may still know 剑术 as well
    hero.skill(2) = weaker;
    player.pressText("剑术I");
    EXPECT_EQ(player.text("gives-way"), "") << "剑术II is better";
  }
  player.pressText("万剑归宗");
  EXPECT_FALSE(player.canPress("JiNengXueXi.QueRenXueXi"));
  player.pressText("魔焰斩");
  EXPECT_TRUE(player.sees("转职魔剑士，就会裁魔斩"));
  player.press("hide learning");

  player.press("show class_change");
  player.pressText("剑圣");
  EXPECT_TRUE(player.sees("角色不能转到此职业"));
  EXPECT_FALSE(player.canPress("ZhuanZhiJieMian.QueRenZhuanZhi"));
  for (const bool ready : {false, true}) {
    if (ready) warehouseCell(5).write(Piece("LiangChanQingJia", 80));
    player.pressText("剑侠");
    EXPECT_TRUE(player.sees(ready ? "记得换上轻甲！" : "那里没有能穿的轻甲，先备一件再转！"));
  }
  EXPECT_EQ(hero.profession(), "JianShi") << "only tried out";
  player.press("ZhuanZhiJieMian.QueRenZhuanZhi");
  EXPECT_EQ(hero.profession(), "JianXia");
  EXPECT_EQ(ItemRecord("YingXiongZhiZheng").owned(), 19);
  EXPECT_TRUE(player.sees("剑侠(当前)"));
  player.press("hide class-news");
  player.press("hide class_change");
  player.press("RoleInformation.DaKaiJiNengXueXiJieMian");
  player.pressText("魔焰斩");
  EXPECT_FALSE(player.sees("转职魔剑士")) << "he went another way";
  player.press("hide learning");

  // What a friend taught is lost when its place is taken.
  const int place = roster::placeOf("ShenXinYue");
  SavedInt("ShenXinYue_HaoGan") = 2;
  const roster::Member friendly(place);
  for (int k = 0; k < roster::skillSlots - 1; ++k)
    if (friendly.skill(k) == 0) friendly.skill(k) = 300 + k;
  findOne<RoleInformation>()->PropertyUpdate(place);
  player.press("RoleInformation.DaKaiJiNengXueXiJieMian");
  player.pressText("剑气");
  EXPECT_TRUE(player.sees("替换 闪现"));
  player.press("hide learning");

  // Who has many passives of his own takes fewer of a class's: he is told before he pays.
  GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("KongZi", 22);
  const int sage = roster::placeOf("KongZi");
  roster::Member(sage).profession() = "QiangShuShi";
  findOne<RoleInformation>()->PropertyUpdate(sage);
  player.press("show class_change");
  player.pressText("枪圣");
  EXPECT_TRUE(player.sees("被动已满，学不会反击风暴！"));
  player.press("hide class_change");
  // Nor does every passive of the old class belong to the new one.
  classes::take(hero, "MoJianShi");
  findOne<RoleInformation>()->PropertyUpdate(0);
  player.press("show class_change");
  player.pressText("剑魔");
  EXPECT_TRUE(player.sees("会忘掉快剑！"));
  player.press("hide class_change");
  findOne<RoleInformation>()->PropertyUpdate(place);

  // What was chosen for one hero is not confirmed for another.
  player.press("show class_change");
  player.pressText("剑圣");
  player.press("hide class_change");
  player.press("RoleInformation.XiaYiWei");
  player.press("show class_change");
  EXPECT_FALSE(player.canPress("ZhuanZhiJieMian.QueRenZhuanZhi"));
}
