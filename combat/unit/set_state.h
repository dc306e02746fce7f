// What a figure does: the values of its animator's parameter "state".
#pragma once

struct SetState {
  enum : int { IDLE, WALK, RUN, JUMP, DAMAGE, DEAD, ATTACK, GEDANG, FASHU, DAOJU };
};
