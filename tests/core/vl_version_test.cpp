#include "core/vl_version.h"

#include <gtest/gtest.h>

#include "support/expect_log.h"

namespace {

TEST(VLVersion, ComparesItsParts) {
    EXPECT_TRUE(VLVersion("2.0.0") > VLVersion("1.9.9"));
    EXPECT_TRUE(VLVersion("1.9.9").IsSmallerThan(VLVersion("1.10.0")));
    EXPECT_TRUE(VLVersion("1.27.3").IsSame(VLVersion("1.27.0")));
    EXPECT_TRUE(VLVersion("1.28.0").HigherThanTwo(VLVersion("1.27.9")));
    EXPECT_FALSE(VLVersion("1.27.9").HigherThanTwo(VLVersion("1.27.0")));
    EXPECT_FALSE(VLVersion("1.27.9").HigherThanTwo(VLVersion("2.0.0")));
}

TEST(VLVersion, ReadsOnlyThreeParts) {
    EXPECT_EQ(VLVersion("1.2.x").ToString(), "1.2.0");
    EXPECT_TRUE(VLVersion("").IsEmpty());
    EXPECT_TRUE(VLVersion("1.2").IsEmpty());
    EXPECT_TRUE(Logged("Version Format Error:2"));
}

}  // namespace
