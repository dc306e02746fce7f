#include "dungeon/recruits.h"

void DiLaoJueSeJiaRuJieMian::KaiShi() {}

COMPONENT(DiLaoJueSeJiaRuJieMian, KeJiaRuShu, KaiShi)
