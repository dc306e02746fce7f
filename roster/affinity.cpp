#include "roster/affinity.h"

#include "data/tables.h"

std::string affinity::hearts(std::string_view hero) {
  std::string text;
  for (int step = 0; step < most(hero); ++step) text += step < of(hero) ? "♥" : "♡";
  return text;
}

affinity::Help affinity::dailyHelp() {
  Help help;
  if (of("GuiWuZhe") >= 7) help.funds += 4000;
  if (choice("XuYun", 5) == 1) {  // she heats the smithy with what others would eat
    help.coke += 1;
    help.grain -= 800;
  }
  return help;
}

void affinity::begin() {
  writeTable("affinity");
  talkedToday() = 0;
}

COMPONENT(HaoGanDuShuJu, HaoGanDuDaTa)
