// GM (developer) panels of the events.
#include "core/event_bus.h"
#include "devtools/gm/gm_panel.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/race/race_view.h"
#include "foundation/saves/user_module.h"
#include "home/pages/home_icon.h"
#include "services/ads/ads_module.h"
#include "ui/popups/ui_mgr.h"

namespace {

// --- Magic hats

void CloseMagicHat() {
    MagicHats().CloseResetMagic();
    JudgeIcon("MagicHatButton");
}

void ResetMagicData() {
    MagicHats().ResetMagicData();
    JudgeIcon("MagicHatButton");
}

std::vector<GmButton> HatButtons() {
    return {{"Open the hats", OpensPopup("MagicView", PopType::Normal)},
            {"Close the event", CloseMagicHat},
            {"Reset data", ResetMagicData},
            {"Reset starts", [] { MagicHats().ResetMagicHatStarNum(); }},
            {"Reset guide", [] { MagicHats().ResetGuide(); }},
            {"Reset videos", [] { Ads().ResetMagicAdsNum(); }},
            {"To step 30", [] { MagicHats().SetMagicHatLevel(MagicHatModule::LastLevel); }}};
}
const Registered<GmTablePanel<HatButtons>> HatPanel("GmFuncMagicHatView");

// --- Capsule machine

void OpenGacha() {
    UIMgr::Instance->PopView("GachaView", PopType::CloseAll, PopupStyle::Custom);
}

void SubGachaCD() {
    Ads().SetNextGachaTime();
    EnumEvent::Dispatch(EventDefine::UpdateGachaBtnState);
}

void ResetGacha() {
    Ads().ResetGachaNum();
    EnumEvent::Dispatch(EventDefine::UpdateGachaBtnState);
}

std::vector<GmButton> GachaButtons() {
    return {{"打开扭蛋机", OpenGacha}, {"缩短扭蛋机CD", SubGachaCD}, {"重置扭蛋机", ResetGacha}};
}
const Registered<GmTablePanel<GachaButtons>> GachaPanel("GmFuncGachaView");

// --- Newcomers, returning players, win streaks

void AddNewComeLv() {
    User().AddNewcomeTotalLevel();
    User().Save();
}

std::vector<GmButton> NewcomeButtons() {
    return {{"增加新手礼包关卡", AddNewComeLv}, {"重置新手礼包", [] { User().ResetNewCome(); }}};
}
const Registered<GmTablePanel<NewcomeButtons>> NewcomePanel("GmFuncNewComeView");

std::vector<GmButton> ReturnButtons() {
    return {{"设置时间为7天前", [] { User().TestSetReturnTime(7); }},
            {"设置时间为21天前", [] { User().TestSetReturnTime(21); }}};
}
const Registered<GmTablePanel<ReturnButtons>> ReturnPanel("GmFuncReturnRewardsView");

std::vector<GmButton> StreakButtons() {
    const auto setWinStreak = [](int wins) { return [wins] { User().TestSetWinStreak(wins); }; };
    return {{"重置连胜开启", [] { User().TestResetShowWinSteak(); }},
            {"设置1连胜", setWinStreak(1)},
            {"设置2连胜", setWinStreak(2)},
            {"设置3连胜", setWinStreak(3)},
            {"设置4连胜", setWinStreak(4)},
            {"清空连胜", setWinStreak(0)}};
}
const Registered<GmTablePanel<StreakButtons>> StreakPanel("GmFuncWinSteakView");

// --- Races

using enum RaceChallengeType;

void OpenRace(RaceChallengeType type) {
    Race().GmOpenRace(type);
    JudgeIcon("RaceButton");
}

GmButton RaceInRound(const char* caption, RaceChallengeType type, int round) {
    return {caption, [type, round] {
                RaceView::DropCached(type);
                Race().GmOpenRaceInRound(type, round);
                JudgeIcon("RaceButton");
                EnumEvent::Dispatch(EventDefine::RaceStartNewRound);
            }};
}

GmButton OpponentsWaited(const char* caption, int seconds) {  // they catch up on that time
    return {caption, [seconds] { Race().GmSetAiLevelTime(seconds); }};
}

std::vector<GmButton> RaceButtons() {
    return {{"增加闯关数量1 玩家", [] { Race().RoundLevelEnded(false); }},
            {"开启飞船竞赛活动", [] { OpenRace(AirShip); }},
            {"开启气球竞赛活动", [] { OpenRace(Balloon); }},
            RaceInRound("飞船竞赛第一轮", AirShip, 1),
            RaceInRound("飞船竞赛第二轮", AirShip, 2),
            RaceInRound("飞船竞赛第三轮", AirShip, 3),
            RaceInRound("气球竞赛第一轮", Balloon, 1),
            RaceInRound("气球竞赛第二轮", Balloon, 2),
            RaceInRound("气球竞赛第三轮", Balloon, 3),
            {"最后一位AI增加1关", [] { Race().GmLastAiAddLevel(); }},
            {"15s后结束活动", [] { Race().GmSetTimeToCloseRace(15); }},
            OpponentsWaited("设置AI刷关了12h", 43200),
            OpponentsWaited("设置AI刷关了1天", 86400)};
}
const Registered<GmTablePanel<RaceButtons>> RacePanel("GmFuncRaceView");

}  // namespace
