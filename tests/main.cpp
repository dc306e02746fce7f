// Runs all tests. An error that the game logs while a test runs fails that test.
#include <gtest/gtest.h>

#include "platform/log.h"

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  diary::onError([](const std::string& text) { ADD_FAILURE() << "the game logged an error: " << text; });
  return RUN_ALL_TESTS();
}
