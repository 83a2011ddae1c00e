// Gives every test the game's real wiring and fresh singletons.
#include <gtest/gtest.h>

#include "core/singleton.h"
#include "wiring.h"

namespace {

class WiredGame : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        FreeSingletons();
        InstallGame();
    }
};
const bool IsListening = (testing::UnitTest::GetInstance()->listeners().Append(new WiredGame), true);

}  // namespace
