#include "tests/stage.h"

COMPONENT(Probe, object1, object2, probe, objects, text, bar, number, word, quiet, hear, count, ping, fail)
