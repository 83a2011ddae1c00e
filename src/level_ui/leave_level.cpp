#include "level_ui/leave_level.h"

#include "engine/graphics/image.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "level/run/game_data_mgr.h"
#include "level/run/interstitial.h"
#include "level_ui/levels_ready_view.h"
#include "level_ui/neighbours.h"
#include "level_ui/win_streak.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_view.h"
#include "scenes/loading_mgr.h"

namespace {

constexpr int MaxPanels = 2;

GameDataMgr& Attempt() {
    return GameDataMgr::Instance();
}
std::string CollectedText() {
    return std::to_string(Attempt().CalcAllCollectNum());
}
void SetPicture(const Ref<Node>& node, const Picture& picture) {
    node->Get<Image>()->SetPicture(picture);
}

void PopIn(const Ref<Node>& panel) {
    panel->SetOn(true);
    EffectMgr::PopViewEffect(panel);
}

// Shows one variant of the win-streak panel and returns its content node.
Ref<Node> PopInStreak(const Ref<Node>& root, const char* form, const char* otherForm) {
    root->Find(otherForm)->SetOn(false);
    const Ref<Node> panel = root->Find(form), lose = panel->Find("Lose");
    SetPicture(lose->Find("LoseWinSteak/BoxImg"), WinStreakBox(Cache.WinStreakNum));
    PopIn(panel);
    return lose;
}

}  // namespace

void LeaveLevelController::ResetView() {
    _curState = QuitViewStates::Life;
    _shown = 0;
    for (const auto& root : {_roots.collect, _roots.race, _roots.winStreak}) root->SetOn(false);
    _roots.normal->SetOn(true);
}

bool LeaveLevelController::IsAtStake(QuitViewStates state) const {
    switch (state) {
        case QuitViewStates::Rewards:
            return Neighbours::collectGoal(Attempt().CalcAllCollectNum()).has_value();
        case QuitViewStates::Race:
            return *Neighbours::runningRace();
        case QuitViewStates::Colloct:
            return Attempt().CalcAllCollectNum() > 0;
        default:
            return Cache.WinStreakNum > 0 && User().IsOpenWinStreak();
    }
}

bool LeaveLevelController::Retain() {
    if (!RetainForPlayOn()) return false;
    _roots.normal->SetOn(false);
    return true;
}

bool LeaveLevelController::RetainForPlayOn() {
    using enum QuitViewStates;
    static const std::vector<QuitViewStates> Next[] = {
        {Rewards, Race, Colloct, WinStreak}, {WinStreak, Race, Colloct}, {WinStreak, Colloct}, {WinStreak}, {}};
    if (_shown < MaxPanels) {
        for (const QuitViewStates state : Next[size_t(_curState)]) {
            if (!IsAtStake(state)) continue;
            _shown++;
            Show(state);
            return true;
        }
    }
    _shown = 0;
    return false;
}

void LeaveLevelController::Show(QuitViewStates state) {
    const QuitViewStates last = std::exchange(_curState, state);
    _roots.collect->SetOn(state == QuitViewStates::Rewards || state == QuitViewStates::Colloct);
    _roots.race->SetOn(state == QuitViewStates::Race);
    _roots.winStreak->SetOn(state == QuitViewStates::WinStreak);
    switch (state) {
        case QuitViewStates::Rewards:
            return ShowRewardsInfo();
        case QuitViewStates::Race:
            return ShowRaceView();
        case QuitViewStates::Colloct:
            return ShowLostInfo();
        default:
            return ShowWinStreakView(last);
    }
}

void LeaveLevelController::ShowRewardsInfo() {
    _roots.collect->Find("LoseRoot")->SetOn(false);
    const Ref<Node> panel = _roots.collect->Find("EnoughRoot"), enough = panel->Find("Enough");
    const auto goal = Neighbours::collectGoal(Attempt().CalcAllCollectNum());
    const std::string count = std::to_string(goal->count);
    SetPicture(enough->Find("Process/Target"), PropView::SmallPicture(Attempt().CollectItem));
    enough->Find("Process/Num")->Get<Text>()->SetText(count + "/" + count);
    enough->Find("Content")->Get<Text>()->SetKey(Attempt().IsCollectDropBottle() ? "^treasurechallenge.quit.juice"
                                                                                 : "^treasurechallenge.quit.tomato");
    if (!goal->reward.empty()) {
        PropView::Show(enough->Find("Process/Reward"), goal->reward[0].id, goal->reward[0].count);
    }
    PopIn(panel);
}

void LeaveLevelController::ShowLostInfo() {
    _roots.collect->Find("EnoughRoot")->SetOn(false);
    const Ref<Node> panel = _roots.collect->Find("LoseRoot"), lose = panel->Find("Lose");
    SetPicture(lose->Find("Image"), PropView::SmallPicture(Attempt().CollectItem));
    lose->Find("Text")->Get<Text>()->SetText(CollectedText());
    lose->Find("Content")->Get<Text>()->SetKey(Attempt().IsCollectDropBottle() ? "^treasurechallenge.lose.juices"
                                                                               : "^treasurechallenge.lose.tomatos");
    PopIn(panel);
}

void LeaveLevelController::ShowRaceView() {
    const std::string race = Neighbours::runningRace();
    for (const char* kind : {"AirShip", "Balloon"}) {
        const Ref<Node> panel = _roots.race->Find(std::string(kind) + "Root");
        panel->SetOn(false);
        if (race == kind) PopIn(panel);
    }
}

// As the second panel it also names one loss that has not been shown yet.
void LeaveLevelController::ShowWinStreakView(QuitViewStates last) {
    const auto other = _shown == MaxPanels ? ReturnShowWiht(last) : std::nullopt;
    if (other) {
        ShowMagicBoxAndOther(*other);
    } else {
        ShowSigleWinStreakView();
    }
}

std::optional<LeaveLevelController::QuitViewStates> LeaveLevelController::ReturnShowWiht(QuitViewStates last) const {
    for (const QuitViewStates other : {QuitViewStates::Race, QuitViewStates::Colloct}) {
        if (last < other && IsAtStake(other)) return other;
    }
    return std::nullopt;
}

void LeaveLevelController::ShowSigleWinStreakView() {
    PopInStreak(_roots.winStreak, "WinStreakRoot", "WIthOtherRoot");
}

void LeaveLevelController::ShowMagicBoxAndOther(QuitViewStates other) {
    const Ref<Node> lose = PopInStreak(_roots.winStreak, "WIthOtherRoot", "WinStreakRoot");
    const Ref<Node> race = lose->Find("Other/RaceLose"), items = lose->Find("Other/Collect");
    const bool withRace = other == QuitViewStates::Race;
    race->SetOn(withRace);
    items->SetOn(!withRace);
    for (const char* kind : {"AirShip", "Balloon"})
        race->Find(kind)->SetOn(Neighbours::runningRace() == std::string(kind));
    SetPicture(items, PropView::SmallPicture(Attempt().CollectItem));
    items->Find("Text")->Get<Text>()->SetText(CollectedText());
    const char* itemsKey = Attempt().IsCollectDropBottle() ? "^retain_juices" : "^retain_tomatoes";
    lose->Find("Content")->Get<Text>()->SetKey("^streak_lose_more", {withRace ? "^retain_match" : itemsKey});
}

void LeaveLostLevel() {
    if (Cache.IsPlayTest) return LoadingMgr::LoadMain();
    ShowInterstitial(&RuntimeData::AddInterstitialFail, ShowRetry);
}
