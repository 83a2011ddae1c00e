/*
 * Checks which ad network is chosen and how ads start and ask for consent. A network that froze
 * the device is rated by the length of the freeze, the rate is saved with its time, and Choose
 * passes over a network whose critical rate is recent. The other tests run the manager in the home
 * scene, with service options that decide how videos and consent behave.
 */
#include "services/ad_manager.h"

#include "core/time_util.h"
#include "engine/platform/application.h"
#include "engine/platform/settings.h"
#include "foundation/app_info.h"
#include "home/home_test.h"
#include "ui/main_task_controller.h"

namespace {

constexpr auto First = AdMediation::Admob, Second = AdMediation::IronSource;
using enum AdUserANRRate;

class Networks : public PlayerTest {};

// Only a critical rate sends a network to rest: 10 hours after it the other one is chosen, after
// 100 hours it is free again. When both rest, the result is None.
TEST_F(Networks, RestForDaysWhenTheyMadeTheDeviceStandStill) {
    constexpr double Hour = 3600;
    const double now = VLDate::Timestamp();
    const struct {
        AdMediation wanted;
        AdData::Record first, second;
        AdMediation chosen;
    } Cases[] = {
        {First, {}, {}, First},
        {Second, {}, {}, Second},
        {First, {Suspected, 0}, {}, First},
        {First, {Critical, now - 10 * Hour}, {Slow, 0}, Second},
        {First, {Critical, now - 100 * Hour}, {}, First},
        {Second, {}, {Critical, now - 10 * Hour}, First},
        {First, {Critical, now - 10 * Hour}, {Critical, now - 100 * Hour}, Second},
        {First, {Critical, now - 10 * Hour}, {Critical, now - 10 * Hour}, AdMediation::None},
    };
    for (const auto& [wanted, first, second, chosen] : Cases) {
        AdData data{first, second};
        EXPECT_EQ(data.Choose(wanted), chosen) << &wanted - &Cases[0].wanted;
    }
}

TEST_F(Networks, AreRatedByHowLongTheGameStoodStill) {
    // The limits: 0.8 s is still Normal, 2 s is already Suspected and 5.1 s is Critical.
    const std::pair<float, AdUserANRRate> Cases[] = {{0.8f, Normal},   {0.81f, Slow},      {1.99f, Slow},
                                                     {2.f, Suspected}, {5.09f, Suspected}, {5.1f, Critical}};
    for (const auto& [seconds, rate] : Cases) EXPECT_EQ(ConvertToANRRate(seconds), rate) << seconds;
    AdData data;
    data.SetRate(Second, Critical);
    // Finishes the pending writes, so that the rate can be read back from the save.
    SaveWriter().Finish();
    const AdData read = ReadAdData();
    EXPECT_EQ(read.admob.rate, Unknow);
    EXPECT_EQ(read.ironSource.rate, Critical);
    EXPECT_EQ(read.ironSource.detectTime, VLDate::Timestamp());
}

class AdStart : public HomeTest {};

TEST_F(AdStart, IsTriedAgainWhenItFailed) {
    AdManager& ads = AdManager::Instance();
    SetServiceOption("ads.video", "offline");
    ads.Prepare(AdKind::Video);
    Play(3);
    EXPECT_FALSE(ads.IsInited());
    SetServiceOption("ads.video", "");
    ads.Prepare(AdKind::Video);
    Play(3);
    EXPECT_TRUE(ads.IsCached(AdKind::Video));
    EXPECT_FALSE(ads.IsCached(AdKind::Interstitial));  // nobody wanted one yet
}

class Consent : public HomeTest {
protected:
    // The option would outlive the test, so it is put back to "free".
    ~Consent() override { SetServiceOption("ads.consent", "free"); }
};

TEST_F(Consent, IsAskedForAgainWhereItWasRefused) {
    SetServiceOption("ads.consent", "ask");
    StoredSettings().Set("ads.consent", int(AdUMPConsentStatus::NotConsent));
    const auto task = std::ranges::find(MainTasks(), std::string_view("AdConsent"), &MainTask::name);
    ASSERT_NE(task, MainTasks().end());
    EXPECT_FALSE(task->isEnabled());
    AdManager::Instance().Prepare(AdKind::Video);
    Play(3);
    EXPECT_TRUE(AdManager::Instance().IsCached(AdKind::Video));
    EXPECT_TRUE(task->isEnabled());
    // A counted popup puts the task off; four days (345600 s) later it is offered again.
    DataManager::Get<AppInfo>().AddAutoPopupUMPConsentTimes();
    EXPECT_FALSE(task->isEnabled());
    clock->Advance(4 * 86400);
    EXPECT_TRUE(task->isEnabled());
    StoredSettings().Delete("ads.consent");
}

}  // namespace
