// The name editor's filter and the support mail.
#include <gtest/gtest.h>

#include "core/string_util.h"
#include "engine/assets/assets.h"
#include "engine/ui/text_input.h"
#include "home/home_test.h"
#include "ui/settings/email_helper.h"
#include "ui/widgets/input_del_emoji.h"

namespace {

using Shell = HomeTest;

TEST_F(Shell, NamesTakeNoEmojiAndNoRunsOfBlanks) {
    const Ref<Node> view = Assets::Make("PopView/NameView", World::Scene());
    Play(0.1);
    const Ref<InputDelEmoji> filter = view->GetBelow<InputDelEmoji>();
    for (const char32_t character : {U'\U0001F600', U'\uE000', U'\u0378', U'\u2702', U'\u27B0'}) {
        EXPECT_TRUE(filter->BEmoji(character)) << int(character);
    }
    for (const char32_t character : {U'a', U'\u00E9', U'\u8A9E', U'\u2701'})
        EXPECT_FALSE(filter->BEmoji(character)) << int(character);
    filter->ClearPatterns();
    filter->AddPatterns("[0-9]");
    EXPECT_TRUE(filter->BEmoji('7'));
    EXPECT_FALSE(filter->BEmoji(U'\U0001F600'));

    const Ref<TextInput> input = view->GetBelow<TextInput>();
    input->SetWords("\u2003Al\u2003\u3000Bo");
    EXPECT_EQ(input->Words(), "Al Bo");
}

TEST_F(Shell, TheSupportMailIsEscapedForALink) {
    EXPECT_EQ(StringUtil::MyEscapeURL("a b+&\n\u00E9"), "a%20b%2B%26%0A%C3%A9");
    EXPECT_NE(EmailHelper::GetMailTitle().find(" android V:1.38.0 "), std::string::npos);
    const std::string content = EmailHelper::GetMailContent();
    EXPECT_NE(content.find("\n\n\n\n\n" + std::string(22, '-') + "\n"), std::string::npos);
    EXPECT_NE(content.find("1.38.0\n"), std::string::npos);
    EXPECT_NE(content.find("\nUID:00,1,"), std::string::npos);
    EXPECT_EQ(content.find('^'), std::string::npos) << "a text is missing";
}

}  // namespace
