// The way out of a battle: the fate of the player's heroes goes back into the run.
#pragma once

struct Aftermath;

void ZhungTaiCunChu(const Aftermath& brought);
