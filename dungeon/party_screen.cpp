#include "dungeon/party_screen.h"

void DiLaoJueSeXinXiZhuangBeiJieMian::ShuaXinXianShi() {}

COMPONENT(DiLaoJueSeXinXiZhuangBeiJieMian, ShuaXinXianShi)
