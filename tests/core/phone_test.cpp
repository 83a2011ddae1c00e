#include "core/phone.h"

#include <gtest/gtest.h>

namespace {

TEST(Phone, OpensPagesAndMailsAndNothingElse) {
    std::string opened;
    ThePhone().openLink = [&](const std::string& url) {
        opened = url;
        return true;
    };
    EXPECT_TRUE(VLAppHelper::OpenUrl("https://example.org/a?b=c", true));
    EXPECT_EQ(opened, "https://example.org/a?b=c");
    for (const char* other : {"", "market://details?id=tea", "file:///etc/passwd", "--help", "javascript:1"}) {
        EXPECT_FALSE(VLAppHelper::OpenUrl(other, false)) << other;
    }
    VLAppHelper::ShowEmail("help@example.org", "Tea & cake", "1+1\nж");
    EXPECT_EQ(opened, "mailto:help@example.org?subject=Tea%20%26%20cake&body=1%2B1%0A%D0%B6");
    ThePhone() = {};
    EXPECT_TRUE(VLAppHelper::OpenUrl("https://example.org", false));
    EXPECT_FALSE(VLInAppReview::TryToShow());
}

}  // namespace
