// The end of each recording: an echo, the right loudness, and no clicks.
#pragma once

#include "platform/sound/instruments.h"

constexpr double echoSeconds = 1.1;

// A share of 0 to 1 comes back from the walls.
void addRoom(Tape& tape, float share);

// How much the tape has to be raised to be as loud as all others, as ears hear it: high sounds count more than low
// ones, short ones less than long ones. Nothing comes near the limit.
float evenLevel(const Tape& tape);
