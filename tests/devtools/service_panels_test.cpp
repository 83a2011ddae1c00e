// The developer panels that show the state of the ad and remote configuration services.
#include "engine/assets/assets.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "services/ads/ads_test.h"
#include "support/expect_log.h"
#include "ui/popups/base_view.h"

namespace {

using ServicePanels = AdsTest;

TEST_F(ServicePanels, TheRemoteViewerIsOfflineAfterAFailedFetch) {
    const auto title = [] {
        const Ref<Node> view = Assets::Make("PopView/TestViewRemote", World::Scene());
        view->Get<BaseView>()->StartInit();
        return view->Find("Title")->Get<Text>()->fields.text;
    };
    SetServiceOption("remote", "ok");
    FireBaseHelper::Instance().Init();
    PlayOn(1);
    EXPECT_EQ(title(), "Online");
    SetServiceOption("remote", "failed");
    FireBaseHelper::Instance().Service().Fetch(0, [] {});
    PlayOn(1);
    EXPECT_EQ(title(), "Offline");
}

TEST_F(ServicePanels, AVideoRewardThatWasAlreadyPaidIsReportedAsLost) {
    SetRemoteValues({});
    const Ref<Button> video = Assets::Make("Tools/AdsTest", World::Scene())->Find("VideoBtn")->Get<Button>();
    const auto press = [&] {
        PlayOn(0.1);
        video->Click();
        PlayOn(10);
    };
    press();  // loads
    press();
    EXPECT_FALSE(Logged("视频广告奖励丢失"));
    Assets::Make("Tools/AdsTest", World::Scene());  // a second listener gets the same ticket
    press();
    EXPECT_TRUE(Logged("[E]: 视频广告奖励丢失!"));
}

}  // namespace
