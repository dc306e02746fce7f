// The battles that events begin. An event whose army is out waits until the battle is over. How that ended is kept for
// this event alone, since others may be fought before its story goes on.
#pragma once

namespace fights {

void begin(int event);
// Nobody has fought: the event is where it was before.
void callOff(int event);
// Whoever turns back in the formation has lost.
void giveUp(int event);
// Looks how the last battle ended, before anybody reads it. One that was cut short with the game counts for nothing.
void takeNote();

bool over(int event);
bool won(int event);

}  // namespace fights
