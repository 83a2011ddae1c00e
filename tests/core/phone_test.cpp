#include "core/phone.h"

#include <thread>

#include "core/singleton.h"
#include "support/scene_test.h"

namespace {

struct TestPhone : Phone {
    std::string opened;
    bool isInApp = false;
    int hapticCalls = 0;
    std::function<void(int)> press;

    bool OpenUrl(const std::string& url, bool openInApp) override {
        opened = url;
        isInApp = openInApp;
        return true;
    }
    bool IsHapticAvailable() override { return ++hapticCalls < 0; }
    void HapticOccurred(VLHapticStyle) override { hapticCalls++; }
    void ShowAlert(const std::string&, const std::string&, const std::vector<std::string>&,
                   std::function<void(int)> pressed) override {
        press = std::move(pressed);
    }
};

class PhoneTest : public SceneTest {
protected:
    PhoneTest() { SetPhone(std::unique_ptr<Phone>(&phone)); }
    ~PhoneTest() override { FreeSingletons(); }
    TestPhone& phone = *new TestPhone;
};

TEST_F(PhoneTest, OpensPagesMailAndTheStoreAndNothingElse) {
    EXPECT_TRUE(VLAppHelper::OpenUrl("https://example.org/a?b=c", true));
    EXPECT_EQ(phone.opened, "https://example.org/a?b=c");
    EXPECT_TRUE(phone.isInApp);
    EXPECT_TRUE(VLAppHelper::OpenUrl("market://details?id=tea", false));
    for (const char* other : {"", "file:///etc/passwd", "--help", "javascript:1"}) {
        EXPECT_FALSE(VLAppHelper::OpenUrl(other, false)) << other;
    }
    VLAppHelper::ShowEmail("help@example.org", "Tea & cake", "1+1\nж");
    EXPECT_EQ(phone.opened, "mailto:help@example.org?subject=Tea%20%26%20cake&body=1%2B1%0A%D0%B6");
}

TEST_F(PhoneTest, AsksForHapticsOnce) {
    for (int i = 0; i < 3; i++) VLHapticFeedback::HapticOccurred(VLHapticStyle::Light);
    EXPECT_EQ(phone.hapticCalls, 1);
}

TEST_F(PhoneTest, AnAlertCallsBackOnTheMainThread) {
    std::string answers;
    const auto note = [&](const VLSystemAlert& alert, const VLSystemAlertButton& button) {
        answers += alert.Title + button.Title;
    };
    VLSystemAlert alert = {"Tea?", ""};
    for (const char* title : {"Yes", "", "No"}) alert.AddButton(title, note);
    alert.Show();
    std::thread([&] {
        for (int index : {-1, 1, 2}) phone.press(index);
    }).join();
    EXPECT_EQ(answers, "");
    RunFrames(1);
    EXPECT_EQ(answers, "Tea?No");
}

}  // namespace
