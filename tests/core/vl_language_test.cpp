#include "core/vl_language.h"

#include <gtest/gtest.h>

#include "core/platform_facts.h"
#include "core/singleton.h"
#include "support/expect_log.h"
#include "support/temp_folder.h"

namespace {

using enum VLLanguageType;
constexpr const char* File = "Tea/Tea.xml";

class LanguageTest : public testing::Test {
protected:
    LanguageTest() {
        FreeSingletons();
        ProgramFolders().assets = folder / "assets";
        Write("Tea/Tea-En.xml",
              R"(<strings><a key="^tea">Tea</a><b key="^cup">Cup &amp; <i>saucer</i>: </b></strings>)");
        Write("Tea/Tea-Ja.xml", R"(<strings><a key="^tea">お茶</a></strings>)");
    }
    ~LanguageTest() override {
        Platform() = {};
        FreeSingletons();
    }
    void Write(const std::string& key, const std::string& text) { WriteFile(folder / "assets/" + key, text); }
    static std::string Tea() { return VLLocalizedString::Localized("^tea", File); }

    const TempFolder folder;
};

TEST_F(LanguageTest, FollowsTheDeviceUntilItIsSet) {
    struct Case {
        const char* device;
        VLLanguageType system, game;
    };
    for (const Case& c : std::initializer_list<Case>{{"de-AT", German, German},
                                                     {"pt-BR", Portuguese, Portuguese},
                                                     {"zh-CN", SimpleChinese, SimpleChinese},
                                                     {"zh-Hans-HK", SimpleChinese, SimpleChinese},
                                                     {"zh-Hant-CN", TraditionalChinese, TraditionalChinese},
                                                     {"zh-TW", TraditionalChinese, TraditionalChinese},
                                                     {"zh", TraditionalChinese, TraditionalChinese},
                                                     {"nb-NO", Norwegian, English},
                                                     {"fil-PH", Filipino, English},
                                                     {"fi-FI", English, English},
                                                     {"C", English, English},
                                                     {"", English, English}}) {
        FreeSingletons();
        Platform().language = c.device;
        EXPECT_EQ(VLLanguageManager::CurrentSystemLanguage(), c.system) << c.device;
        EXPECT_EQ(VLLanguageManager::CurrentGameLanguage(), c.game) << c.device;
    }
    EXPECT_EQ(VLLanguage::FromName("Vietnamese"), Vietnamese);
    EXPECT_EQ(VLLanguage::GetCode(Vietnamese), "Vi");
    EXPECT_EQ(int(Filipino), 25);
}

TEST_F(LanguageTest, NamesTheFileOfALanguage) {
    struct Case {
        const char* file;
        VLLanguageType language;
        const char* localized;
    };
    for (const Case& c :
         std::initializer_list<Case>{{"BubbleText/BubbleText.xml", Korean, "BubbleText/BubbleText-Ko.xml"},
                                     {"BubbleText/BubbleText-En.xml", English, "BubbleText/BubbleText-En.xml"},
                                     {"ui.plist.ccz", French, "ui-Fr.plist.ccz"},
                                     {"data.gz", French, "data-Fr.gz"},
                                     {"readme", German, "readme-De"}}) {
        EXPECT_EQ(VLLocalizedFile::GetLocalizedFile(c.file, c.language), c.localized);
    }
}

TEST_F(LanguageTest, ReadsTextsInTheGamesLanguageOrInEnglish) {
    VLLanguageManager::SetGameLangauge(English);
    EXPECT_EQ(Tea(), "Tea");
    EXPECT_EQ(VLLocalizedString::Localized("^cup", File), "Cup & saucer: ");
    VLLanguageManager::SetGameLangauge(Japanese);
    EXPECT_EQ(Tea(), "お茶");
    EXPECT_EQ(VLLocalizedString::Localized("^cup", File), "^cup");
    VLLanguageManager::SetGameLangauge(Thai);  // has no file
    EXPECT_EQ(Tea(), "Tea");
    VLLanguageManager::SetGameLangauge(Dutch);
    EXPECT_TRUE(Logged("Unsupport language!"));
    EXPECT_EQ(VLLanguageManager::CurrentGameLanguage(), Thai);
    EXPECT_EQ(VLLocalizedString::Localized("", File), "");
    EXPECT_EQ(VLLocalizedString::Localized("^tea", "Missing.xml"), "^tea");
}

TEST_F(LanguageTest, KeepsTheOldFrameworkTextsWhenTheNewOnesCantBeLoaded) {
    Write("VLLocalizedText/VLLocalizedText-En.xml", R"(<strings><a key="Support">Support</a></strings>)");
    VLLanguageManager::SetGameLangauge(English);
    EXPECT_EQ(VLLocalizedString::Localized("Support"), "Support");
    std::filesystem::remove_all(folder.path / "assets");
    VLLanguageManager::SetGameLangauge(German);
    EXPECT_EQ(VLLocalizedString::Localized("Support", ""), "Support");
    EXPECT_EQ(Tea(), "^tea");
}

TEST_F(LanguageTest, KeepsTheWholeTextsOfADamagedFile) {
    const std::string whole = R"(<strings><a key="^1">One</a><a key="^2">Two</a><a key="^3">Three</a></strings>)";
    struct Case {
        std::string text;
        const char* known;  // the last key that has its text
    };
    const auto upTo = [&](const char* end) { return whole.substr(0, whole.find(end)); };
    for (const Case& c : std::initializer_list<Case>{{whole, "^3"},
                                                     {upTo("hree"), "^2"},
                                                     {upTo("wo"), "^1"},
                                                     {upTo("</strings"), "^3"},
                                                     {upTo(" key=\"^2"), "^1"},
                                                     {upTo("<a") + "<!-- end -->" + whole.substr(9), ""},
                                                     {"<texts/>", ""},
                                                     {"\x01\xFF\xFE<", ""},
                                                     {"", ""}}) {
        FreeSingletons();
        Write("Cut-En.xml", c.text);
        std::string known;
        for (const char* key : {"^1", "^2", "^3"}) {
            const std::string text = VLLocalizedString::Localized(key, "Cut.xml");
            if (text == key) break;
            known = key;
            EXPECT_EQ(text, key[1] == '1' ? "One" : key[1] == '2' ? "Two" : "Three");
        }
        EXPECT_EQ(known, c.known) << c.text;
    }
    EXPECT_TRUE(Logged("Cut-En.xml is damaged"));
}

}  // namespace
