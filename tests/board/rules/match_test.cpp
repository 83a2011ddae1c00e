// Which balls a shot takes away, and which fall with them.
#include <gtest/gtest.h>

#include "support/play.h"

namespace {

struct Shot {
    const char *what, *before;
    int target;
    const char* after;
};

TEST(Match, AShotTakesGroupsOfThreeAndWhatHungFromThem) {
    // Row 0 takes indexes 0 to 10, so 11 and 12 are the first cells of row 1. A shot at 12 touches
    // cells 1 and 2 above and 11 at its left, which is how the second case reaches four.
    const Shot shots[] = {
        {"two stay", "r b o", 11, "r b o\n r\n"},
        {"three go, and a fourth that touches them", "r r b o\n r", 12, ". . b o\n"},
        {"a stone never joins, and what it held falls", "r r b o\n # . #\n o", 12, ". . b o\n . . #\n"},
        {"the top row never falls", "b r r b", 12, "b . . b\n"},
    };
    for (const Shot& shot : shots) {
        SCOPED_TRACE(shot.what);
        Play play(shot.before, "rrrrrr", {}, GameType::CleanAll);
        EXPECT_TRUE(play.Shoot(shot.target));
        EXPECT_EQ(play.Text(), shot.after);
    }
}

}  // namespace
