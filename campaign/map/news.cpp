#include "campaign/map/news.h"

#include "campaign/run/development.h"
#include "campaign/run/training.h"
#include "campaign/shops/drill_ground.h"
#include "roster/lessons.h"
#include "store/roster.h"
#include "store/run.h"

namespace {

// Too few to win anything, and the funds for another soldier.
bool armyIsSmall() { return roster::members().size() < 5 && run::funds() >= 2000; }

}  // namespace

News newsAt(int node) {
  const development::State skill = development::state(development::Work::military, node);
  const bool heroesWait = development::needsHeroes() && development::stepsLeft() > 0 && !skill.complete() &&
                          skill.price <= run::funds();
  return {heroesWait || training::anyAllowed(), drill::armyCanTrain(node), lessons::anyInReach(), armyIsSmall()};
}

bool newsOnMap(int node) {
  if (node != run::capital()) return drill::armyCanTrain(node);
  const News news = newsAt(node);
  return news.development || news.lessons || news.recruits;
}
