// The speaker of the machine.
#pragma once

#include <memory>

#include "platform/sound/sounds.h"

// Without a device it is silent, and the log says so.
std::unique_ptr<Speaker> openSpeaker();
