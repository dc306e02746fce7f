#include "dungeon/shop/screen.h"

void DiLaoShangDian::ShengChengShangPin(const std::string&) {}

COMPONENT(DiLaoShangDian, ShengChengShangPin)
