// Newer versions: the home tells of one that waits in the store, and thanks for having taken it.
#include "core/log_help.h"
#include "core/platform_facts.h"
#include "core/time_util.h"
#include "core/vl_version.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "inventory/prop_module.h"
#include "rewards/effect_mgr.h"
#include "ui/popups/base_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/red_point.h"

namespace {

SettingData& Setting() {
    return DataManager::Get<SettingData>();
}

bool IsBeginner() {  // who isn't told yet
    return DataManager::Get<UserModule>().Level < 21;
}

std::string Latest() {
    return FireBaseHelper::Instance().GetStringValue(RemoteAppInfo::LastestVersion);
}

bool IsHaveUpdate() {
    const std::string latest = Latest();
    LogHelp::LogDebug(LogLabel::System, "FireBaseHelper.Instance.GetStringValue(RemoteAppInfo.LastestVersion): {}",
                      latest);
    if (latest.empty() || IsBeginner()) return false;
    const bool isHigher = VLVersion(latest).HigherThanTwo(VLVersion(Platform().version));
    LogHelp::LogDebug(LogLabel::System, "newVersion.{}(oldVersion)", isHigher ? "HigherThanTwo" : "NotHigher");
    return isHigher;
}

class UpdateIconBtn final : public HomeIcon {
public:
    bool IsOpen() override {
        LogHelp::LogDebug(LogLabel::System, "JudgeShowUpdateIcon!!");
        return IsHaveUpdate();
    }
    void OnPress() override {
        StopAniPlay();
        HomeView::Instance->OpenByTap({"Renew"});
    }

    void OnStart() override {
        JudgeShowAni();
        _isStart = true;
    }
    void OnEnable() override {
        if (_isStart) ShowIconAni();
    }

private:
    void JudgeShowAni() {
        if (TimeUtil::Now() < Setting().UpdateIconTipTime) return;
        _redPoint->ShowTip();
        ShowIconAni();
    }
    void ShowIconAni() { Run(DrawAttention(_picture)); }
    void StopAniPlay() {
        if (std::exchange(_stopAni, true)) return;
        _redPoint->Hide();
        EndRoutines();
        Setting().SetUpdateIconTipTime(TimeUtil::Tomorrow());
    }

    bool _isStart = false, _stopAni = false;
    Part<Image> _picture{this, "Imagebg"};
    Part<RedPoint> _redPoint{this, "GameObject/RedPoint"};
};
const Registered<UpdateIconBtn> UpdateIconBtnClass("UpdateIconBtn");

void SetRewardsVersion() {
    if (Setting().RewardsVesion != Platform().version) Setting().SetRewardsVesion(Platform().version);
}

// What closing it brings flies to its counter before anything else opens.
class VersionUpdateRewardView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsNeedStopEventSystem() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        node->Find("UpdateTxt/Point2")->SetOn(GlobalConf::GetInt(GlobalConfig::NewRoomUpdate) != 0);
        InitButton("GetBtn", [this] { OnCloseClicked(); });
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        if (!IsOnStack()) EffectMgr::Instance->Run(Grant());  // not when another popup covers it
        BaseView::HidePopupStyle(std::move(callBack));
    }

private:
    // The version is marked with the gift, so a game that ends during the flight offers it again.
    Routine Grant() {
        constexpr int LifeSeconds = 1800;
        const Action done = TakeMainTask();  // the popup is gone before the flight ends
        if (HomeView::Instance) HomeView::Instance->CloseEnergyStatusChange();
        {
            const TouchBlock block = BlockTouches();
            co_await EffectMgr::Instance->RewardLifeFly({}, LifeSeconds);
        }
        DataManager::Get<PropModule>().Add(PropID::InfiniteLife, LifeSeconds);
        SetRewardsVersion();
        if (HomeView::Instance) HomeView::Instance->UpdateEneryBar();
        done();
    }
};
const Registered<VersionUpdateRewardView> VersionUpdateRewardViewClass("VersionUpdateRewardView");

bool IsUpdateRewarded() {
    if (Setting().RewardsVesion.empty() || IsBeginner()) SetRewardsVersion();
    return VLVersion(Platform().version).HigherThanTwo(VLVersion(Setting().RewardsVesion));
}

void TellTomorrow() {
    Setting().SetVersionUpdateTipTime(TimeUtil::Tomorrow());
}

bool IsUpdateTold() {
    if (!Cache.IsFirstMain || Latest().empty()) return false;
    if (IsBeginner()) TellTomorrow();
    return IsHaveUpdate() && TimeUtil::Now() >= Setting().VersionUpdateTipTime;
}

const HomeTask MainTaskVersionUpdateReward(EMainTaskType::VersionUpdateReward, IsUpdateRewarded, {"RenewClaim"},
                                           {.movesIn = true, .DelayTime = 0.3});
const HomeTask MainTaskVersionTip(EMainTaskType::VersionTip, IsUpdateTold, {"Renew"},
                                  {.dismissed = TellTomorrow, .DelayTime = 0.2});

}  // namespace
