// Every test starts with the game's real wiring, whatever the one before it has put in its place.
#include <gtest/gtest.h>

#include "wiring.h"

namespace {

class WiredGame : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { InstallGame(); }
};
const bool IsListening = (testing::UnitTest::GetInstance()->listeners().Append(new WiredGame), true);

}  // namespace
