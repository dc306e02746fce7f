// What the game has to say to its developers. Errors are counted: a running test fails on them.
#pragma once

#include <functional>
#include <string>

namespace diary {

void note(const std::string& text);
void error(const std::string& text);

// Takes the errors instead of the error stream, until it is set to nothing again. Returns the one before.
std::function<void(const std::string&)> onError(std::function<void(const std::string&)> listener);

}  // namespace diary
