#include "core/vl_string.h"

#include <gtest/gtest.h>

#include "core/string_util.h"

namespace {

TEST(VLString, ParsesIntegersLeniently) {
    struct Case {
        const char* text;
        int64_t value;
    };
    constexpr int64_t None = -999;
    for (const Case& c : std::initializer_list<Case>{
             {" 42 ", 42},
             {"-7", -7},
             {"7-", -7},
             {"+7", 7},
             {"(3)", -3},
             {"1,234,567", 1234567},
             {"12.0", 12},
             {"12.", 12},
             {".0", 0},
             {"1.5e1", 15},
             {"120e-1", 12},
             {"1e3", 1000},
             {"\u00a4 5", 5},
             {"9223372036854775807", INT64_MAX},
             {"-9223372036854775808", INT64_MIN},
             {"9223372036854775808", None},
             {"1e99999999999", None},
             {"0e99999999999", 0},
             {"", None},
             {" ", None},
             {"4x", None},
             {"12.5", None},
             {"(3", None},
             {"3)", None},
             {"--3", None},
             {"-3-", None},
             {"- 3", None},
             {"1 2", None},
             {"1.2.3", None},
             {"e5", None},
             {"0x10", None},
         }) {
        EXPECT_EQ(VLString::Int64Value(c.text, None), c.value) << c.text;
    }
    EXPECT_EQ(VLString::IntValue("3000000000", 7), 7);
}

TEST(VLString, ParsesRealsAndBooleans) {
    EXPECT_EQ(VLString::DoubleValue(" 1,000.25 "), 1000.25);
    EXPECT_EQ(VLString::FloatValue("-2.5E-1"), -0.25f);
    EXPECT_EQ(VLString::FloatValue("1e300", 3), 3);
    EXPECT_EQ(VLString::DoubleValue("1e999", 3), 3);
    EXPECT_EQ(VLString::DoubleValue("nan", 3), 3);
    EXPECT_TRUE(VLString::BoolValue("TRUE") && VLString::BoolValue("1"));
    EXPECT_FALSE(VLString::BoolValue("yes") || VLString::BoolValue("") || VLString::BoolValue("true "));
    EXPECT_TRUE(VLMath::NearlyEqual(1920.0 / 1080, 1.7777778) && VLMath::NearlyEqual(0, 0));
    EXPECT_FALSE(VLMath::NearlyEqual(1, 1.00001) || VLMath::NearlyEqual(0, 1e-9));
}

TEST(VLString, GroupsThousands) {
    EXPECT_EQ(MyInteger::ToThousandth(999), "999");
    EXPECT_EQ(MyInteger::ToThousandth(1000), "1 000");
    EXPECT_EQ(MyInteger::ToThousandth(1234567), "1 234 567");
    EXPECT_EQ(MyInteger::ToThousandth(-12345), "-12345");
}

TEST(StringUtil, SplitsCharactersAndDetectsEmoji) {
    EXPECT_EQ(StringUtil::UTF8len("té茶🫖"), 4);
    EXPECT_EQ(StringUtil::UTF8len(std::string(1500, 'a')), 1001);
    EXPECT_EQ(StringUtil::ConvertToArray("a茶\xE8").size(), 3u);  // cut off in the middle
    for (const char* emoji : {"©", "→", "😀", "🚀", "🛀", "1\u20E3"}) EXPECT_TRUE(StringUtil::IsEmoji(emoji)) << emoji;
    for (const char* other : {"", "a", "é", "茶", "🛁", "\U00010000"}) EXPECT_FALSE(StringUtil::IsEmoji(other)) << other;
    EXPECT_TRUE(StringUtil::HasEmoji("tea 😀"));
    EXPECT_FALSE(StringUtil::HasEmoji("tea 茶"));
}

}  // namespace
