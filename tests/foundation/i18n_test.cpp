#include "foundation/i18n.h"

#include "core/singleton.h"
#include "core/vl_language.h"
#include "engine/assets/assets.h"
#include "engine/audio/audio.h"
#include "engine/graphics/image.h"
#include "engine/text/fonts.h"
#include "engine/text/text.h"
#include "foundation/saves/setting_data.h"
#include "support/asset_test.h"
#include "support/expect_log.h"

namespace {

using enum VLLanguageType;

class Languages : public AssetTest {
protected:
    Languages() {
        FreeSingletons();
        WriteAsset("BubbleText/BubbleText-En.xml", R"(<strings><s key="^go">Level {0}\nGo<!-- note --></s></strings>)");
        WriteAsset("Other-En.xml", R"(<strings><s key="^go">Off we go</s></strings>)");
        I18N::SetLanguage(English);
    }
    ~Languages() override {
        Fonts::SetLanguage("En");
        SetTranslator({});
        FreeSingletons();
    }
};

TEST_F(Languages, LabelsAndCodeReadTheSameText) {
    const Ref<Text> label = Node::Make("label", scene)->Add<Text>();
    label->SetKey("^go", {"{0}7"});
    EXPECT_EQ(label->Words(), "Level {0}7\nGo");
    EXPECT_EQ(I18N::GetValue("^go", {"{0}7"}), label->Words());
    label->fields.file = "Other.xml";
    EXPECT_EQ(label->Words(), "Off we go");
}

TEST_F(Languages, TheFontChangesOnlyWithItsKey) {
    std::string heard;
    I18N::OnLanguageChanged().Add([&](VLLanguageType language) { heard += VLLanguage::GetCode(language); });
    I18N::OnFontChanged().Add([&] { heard += " font "; });
    for (const char* name : {"French", "11", "Klingon"}) I18N::SetLanguage(name);
    EXPECT_EQ(heard, "FrJa font ");
    EXPECT_TRUE(Logged("LoadFont WaitForCompletionGenJyuuGothic-Bold-Ja") && Logged("no language \"Klingon\""));
}

TEST_F(Languages, OverridesHoldForTheirLanguageAlone) {
    WriteAsset("views/Overrides.json",
               R"({"at": [5, 5], "Text": {"key": "go", "size": 40}, "Image": {"picture": "ui/card"},
        "I18NText": {"sizes": {"German": 30}, "places": {"German": [1, 2]}, "lineSpacings": {"German": 0.8}},
        "I18NImage": {"images": {"German": "ui/card-on"}}})");
    const Ref<Node> node = Assets::Make("Overrides", scene);
    EXPECT_TRUE(Logged("Translation key was not found! Found go"));
    const auto state = [&] {
        const Text::Fields& text = node->Get<Text>()->fields;
        return std::tuple(text.size, text.lineSpacing, node->At().y, node->Get<Image>()->fields.picture.Key());
    };
    const auto choose = [](VLLanguageType language) {
        Setting().Lang = language;
        I18N::SetLanguage(language);
    };
    choose(German);
    EXPECT_EQ(state(), std::tuple(30.f, 0.8f, 2.f, "ui/card-on"));
    I18N::SetLanguage(Dutch);  // refused: the label stays German, the picture follows the event
    EXPECT_TRUE(Logged("Unsupport language!"));
    EXPECT_EQ(state(), std::tuple(30.f, 0.8f, 2.f, "ui/card"));
    choose(French);
    EXPECT_EQ(state(), std::tuple(40.f, 1.f, 5.f, "ui/card"));
}

TEST_F(Languages, ASourcePlaysItsLanguagesClipOrElseItsOwn) {
    WriteAsset("views/Voice.json", R"({"active": false, "I18NAudioSource": {"clips": {"German": "hallo.ogg"}}})");
    const Ref<Node> node = Assets::Make("Voice", scene);
    const Ref<AudioSource> source = node->Add<AudioSource>();
    const AudioClipRef own = LoadAudioClip("hello.ogg");
    source->SetClip(own);
    node->SetOn(true);
    I18N::SetLanguage(German);
    EXPECT_EQ(source->Clip(), LoadAudioClip("hallo.ogg"));
    I18N::SetLanguage(French);
    EXPECT_EQ(source->Clip(), own);
}

}  // namespace
