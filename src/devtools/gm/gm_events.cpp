// Panels of the events.
#include <algorithm>

#include "core/event_bus.h"
#include "core/time_util.h"
#include "devtools/gm/gm_panel.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/race/race_module.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "home/home_icon.h"
#include "services/ads_module.h"
#include "ui/ui_mgr.h"

namespace {

AdsModule& Videos() {
    return DataManager::Get<AdsModule>();
}

// Sets one field of a record and saves it.
template <class Record, class Fields, class T>
GmButton Sets(const char* caption, T Fields::*field, T value) {
    return {caption, [field, value] {
                auto& record = DataManager::Get<Record>();
                record.*field = value;
                record.Save();
            }};
}

// --- Magic hats

std::vector<GmButton> HatButtons() {
    return {{"Open the hats", OpensPopup("MagicView", PopType::Normal)},
            {"Close the event",
             [] {
                 auto& hats = DataManager::Get<MagicHatModule>();
                 hats.PeriodsEndTime = TimeUtil::Now();
                 hats.CloseMagicHat();
                 JudgeIcons();
             }},
            {"Reset data",
             [] {
                 auto& hats = DataManager::Get<MagicHatModule>();
                 static_cast<MagicHatFields&>(hats) = {};
                 hats.Save();
                 JudgeIcons();
             }},
            Sets<MagicHatModule>("Reset starts", &MagicHatFields::MagicHatStarNum, 0),
            Sets<MagicHatModule>("Reset guide", &MagicHatFields::IsFinishGuide, false),
            Sets<AdsModule>("Reset videos", &AdsFields::AdsStartJokerNum, 0),
            Sets<MagicHatModule>("To step 30", &MagicHatFields::MagicHatLevel, MagicHatModule::LastLevel)};
}
const Registered<GmTablePanel<HatButtons>> HatPanel("GmFuncMagicHatView");

// --- Capsule machine

std::vector<GmButton> GachaButtons() {
    return {{"打开扭蛋机", OpensPopup("GachaView", PopType::CloseAll, PopupStyle::Custom)},
            {"缩短扭蛋机CD",
             [] {
                 Videos().NextGachaTime = 0;
                 Videos().Save();
                 EnumEvent::Dispatch(EventDefine::UpdateGachaBtnState);
             }},
            {"重置扭蛋机", [] {
                 Videos().GachaAdsNum = Videos().DoubleGachaNum = 0;
                 Videos().Save();
                 EnumEvent::Dispatch(EventDefine::UpdateGachaBtnState);
             }}};
}
const Registered<GmTablePanel<GachaButtons>> GachaPanel("GmFuncGachaView");

// --- Newcomers, who comes back, streaks

std::vector<GmButton> NewcomeButtons() {
    return {{"增加新手礼包关卡",
             [] {
                 if (User().IsInNewcomeGift()) User().NewcomeTotalLv++;
                 User().Save();
             }},
            {"重置新手礼包", [] {
                 User().NewcomeTotalLv = User().NewcomeGiftIndex = 0;
                 User().Save();
             }}};
}
const Registered<GmTablePanel<NewcomeButtons>> NewcomePanel("GmFuncNewComeView");

GmButton AwayFor(const char* caption, int days) {  // seen at the next start
    return {caption, [days] {
                User().ReturnTime = UtcTimeUtil::Now() - days * UtcTimeUtil::DaySecond;
                User().SetReturnGiftLevel(0);
            }};
}
std::vector<GmButton> ReturnButtons() {
    return {AwayFor("设置时间为7天前", 7), AwayFor("设置时间为21天前", 21)};
}
const Registered<GmTablePanel<ReturnButtons>> ReturnPanel("GmFuncReturnRewardsView");

std::vector<GmButton> StreakButtons() {
    constexpr auto wins = &UserFields::ContinuousWin;
    return {Sets<UserModule>("重置连胜开启", &UserFields::IsShowWinSteak, false),
            Sets<UserModule>("设置1连胜", wins, 1),
            Sets<UserModule>("设置2连胜", wins, 2),
            Sets<UserModule>("设置3连胜", wins, 3),
            Sets<UserModule>("设置4连胜", wins, 4),
            Sets<UserModule>("清空连胜", wins, 0)};
}
const Registered<GmTablePanel<StreakButtons>> StreakPanel("GmFuncWinSteakView");

// --- Races

using enum RaceChallengeType;

RaceModule& Race() {
    return DataManager::Get<RaceModule>();
}

// A new one, from its first level on, whatever the pause between two.
void OpenRace(RaceChallengeType type) {
    if (Race().IsOpen()) Race().FinishThisRace();
    if (Race().NextType() != type) Race().JoinNum++;
    Race().EndDate = 0;
    Race().OpenNewRace();
    JudgeIcons();
}

GmButton RaceInRound(const char* caption, RaceChallengeType type, int round) {
    return {caption, [type, round] {
                const char* view = type == AirShip ? "Breakthroughspaceship" : "Breakthroughballoon";
                UIMgr::Instance->RemoveViewInRecycle({}, view);
                OpenRace(type);
                if (!Race().IsOpen()) return;
                Race().Round = round;
                Race().WinNum = round - 1;
                Race().RaceRound = RaceRound::Make(type, round, round - 1, 0);
                Race().Save();
                EnumEvent::Dispatch(EventDefine::RaceStartNewRound);
            }};
}

void GmLastAiAddLevel() {
    RaceRound& round = Race().RaceRound;
    if (!round.IsJoined()) return;
    round.GmLastAILevelEnded();
    Race().Save();
}

GmButton OpponentsWaited(const char* caption, int seconds) {  // they make up for the time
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
            {"最后一位AI增加1关", GmLastAiAddLevel},
            {"15s后结束活动",
             [] {
                 Race().EndDate = TimeUtil::Now() + 15;
                 Race().Save();
             }},
            OpponentsWaited("设置AI刷关了12h", 43200),
            OpponentsWaited("设置AI刷关了1天", 86400)};
}
const Registered<GmTablePanel<RaceButtons>> RacePanel("GmFuncRaceView");

}  // namespace
