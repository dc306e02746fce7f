#include "campaign/map/news.h"

#include "campaign/run/development.h"
#include "campaign/run/training.h"
#include "campaign/shops/drill_ground.h"
#include "roster/lessons.h"
#include "store/node.h"
#include "store/roster.h"
#include "store/run.h"

using development::Work;

namespace {

// Too few to win anything, and the funds for another soldier.
bool armyIsSmall() { return roster::members().size() < 5 && run::funds() >= 2000; }

// What makes this place richer, and no other.
bool canGrow(int node) {
  const run::Node place(node);
  return !place.arena() &&  // it has no steward
         (development::possible(Work::trade, node) || development::possible(Work::farming, node));
}

}  // namespace

News newsAt(int node) {
  return {canGrow(node) || development::possible(Work::military, node) || training::anyAllowed(),
          drill::armyCanTrain(node), lessons::anyInReach(), armyIsSmall()};
}

bool newsOnMap(int node) {
  if (node != run::capital()) return drill::armyCanTrain(node) || canGrow(node);
  const News news = newsAt(node);
  return news.development || news.lessons || news.recruits;
}
