// The armies that march against the player: when they come, and who leads them.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "campaign/chapters/country.h"
#include "store/run.h"

namespace attacks {

// A chapter has up to two enemies that attack, 0 and 1.
inline SavedText power(int enemy) { return run::goalPower(enemy); }
// The node of its capital. 0, in most chapters the player's own one: it does not attack.
inline SavedInt capital(int enemy) { return run::goal(enemy); }
inline SavedText state(int enemy) { return SavedText("DiRenJinGong", enemy == 0 ? "" : "1"); }
inline constexpr std::string_view marching = "发起进攻", quiet = "未进攻";
// The player's node that it would strike; 0 also when there is none.
inline SavedInt target(int enemy) { return SavedInt("JinGongMuBian_", enemy + 1); }
// The one whose attack the player meets.
inline SavedInt met() { return SavedInt("YingZhanShiLi"); }
inline SavedInt countdown() { return SavedInt("ZhanYi_DiJunJinGongJianGe"); }  // in days

// At the start of a day, when whoever was beaten has gone home: once the time has come, all enemies march, and the next
// time is drawn.
void tick();
// Where this enemy could strike the player's land right now.
std::optional<chapters::Threat> threat(int enemy);
// ... and has to be met today; none when he does not march, or nobody is left to lead against him: then he waits.
std::optional<chapters::Threat> coming(int enemy);
// Whether any enemy could reach the player's land if it marched now.
bool possible();
// Whether any enemy marches already, also one who waits until somebody can be led against him.
bool underway();
// Who has no way from his capital to the player's land before this place is taken, whatever outposts he holds there:
// then he strikes as soon as he marches. "": nobody.
std::string lured(int place);
// What kind of battle comes next, unless the player asks for another one.
std::string_view today();
// The attack that the player met is over. After a lost place the enemies rest before they march again.
void finish(bool lost);
// The player gives up the node that is attacked. Returns it.
int giveUp();

// The generals of a chapter's armies: officers without a name, or named ones, whom a hired hero often replaces. With each
// army all named ones may come again, though fewer of them do, until the scene is left.
class Generals {
 public:
  std::vector<std::string> named, officers;  // of the army that is made
  std::vector<std::string> pool;             // named ones that may come
  int drawn = 0;

  // "" when no hero is free for the place; a commander is always found.
  std::string next(bool commander = false);
};
// Makes an army for this enemy and writes it into record 99.
void compose(int chapter, int enemy, Generals& generals);
// The army with which he comes, into the same record: made once, and his own until the attack is over, however often one
// looks, whoever else attacks, and whatever events send.
void lead(int chapter, int enemy, Generals& generals);
// Gives an officer to enemy places without a commander: older games have some, and nobody could take them back.
void fillCommands(int chapter);

// Draws how many soldiers the node's commander has, by his level.
void setGarrison(int node);

}  // namespace attacks
