// What something would make of a member, without doing it.
#pragma once

#include <functional>
#include <vector>

#include "hub/comparison.h"

// The numbers of the member at this place of the roster, now and after `act`, which is taken back. With `all`, also those
// that stay as they are.
std::vector<Change> whatIf(int place, const std::function<void()>& act, bool all = true);
