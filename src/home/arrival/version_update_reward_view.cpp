// Popup that rewards the player for updating the app. The reward flies to the lives bar before the next home task runs.
#include "core/platform_facts.h"
#include "core/vl_version.h"
#include "engine/scene/registered.h"
#include "foundation/saves/setting_data.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/arrival/version_update.h"
#include "inventory/prop_module.h"
#include "rewards/effect_mgr.h"
#include "ui/popups/base_view.h"

namespace {

void SetRewardsVersion() {
    auto& setting = Setting();
    if (setting.RewardsVesion != Platform().version) setting.SetRewardsVesion(Platform().version);
}

class VersionUpdateRewardView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsNeedStopEventSystem() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        _newRoomNote->SetOn(GlobalConf::GetInt(GlobalConfig::NewRoomUpdate) != 0);
        InitButton("GetBtn", [this] { OnCloseClicked(); });
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        if (!IsOnStack()) EffectMgr::Instance->Run(Grant());  // but not when it is only covered by another popup
        BaseView::HidePopupStyle(std::move(callBack));
    }

private:
    // The version is saved together with the reward, so quitting during the animation offers it again.
    Routine Grant() {
        constexpr int LifeSeconds = 1800;
        const Action done = TakeMainTask();  // the popup is destroyed before the animation ends
        if (HomeView::Instance) HomeView::Instance->CloseEnergyStatusChange();
        {
            const InputBlock block = Block(Input::Touches);
            co_await EffectMgr::Instance->RewardLifeFly({}, LifeSeconds);
        }
        Inventory().Add(PropID::InfiniteLife, LifeSeconds);
        SetRewardsVersion();
        if (HomeView::Instance) HomeView::Instance->UpdateEneryBar();
        done();
    }

    Part<Node> _newRoomNote{this, "UpdateTxt/Point2"};
};
const Registered<VersionUpdateRewardView> VersionUpdateRewardViewClass("VersionUpdateRewardView");

bool IsUpdateRewardDue() {
    const auto& setting = Setting();
    if (setting.RewardsVesion.empty() || IsTooNewForUpdateNotice()) SetRewardsVersion();
    return VLVersion(Platform().version).HigherThanTwo(VLVersion(setting.RewardsVesion));
}

const HomeTask MainTaskVersionUpdateReward(EMainTaskType::VersionUpdateReward, IsUpdateRewardDue, {"RenewClaim"},
                                           {.movesIn = true, .DelayTime = 0.3});

}  // namespace
