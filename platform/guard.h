// An error in a callback ends that callback only: it is logged with its name, and the game goes on.
#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "platform/log.h"

template <class Function>
void guarded(std::string_view component, std::string_view callback, Function&& function) {
  try {
    function();
  } catch (const std::exception& error) {
    diary::error(std::string(component) + "." + std::string(callback) + ": " + error.what());
  }
}
