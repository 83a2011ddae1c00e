#include "level_ui/levels_ready_view.h"

#include <algorithm>
#include <array>

#include "assets/music_base.h"
#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/neighbours.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "foundation/tables/level_conf.h"
#include "foundation/tables/level_conf_mgr.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/booster_view.h"
#include "level_ui/freezable_buttons.h"
#include "level_ui/multiple_tip.h"
#include "level_ui/neighbours.h"
#include "level_ui/ready_panel.h"
#include "level_ui/win_streak.h"
#include "rewards/effect_mgr.h"
#include "scenes/level_controller.h"
#include "scenes/loading_mgr.h"
#include "services/ads/ads_mgr.h"
#include "services/ads/ads_module.h"
#include "tutorial/ready_guide.h"
#include "ui/popups/ui_mgr.h"

namespace {

struct Look {
    const char *background, *title;
    Color box, light;
};
constexpr Look Looks[] = {{"Bg1", "Title1", {}, {}},
                          {"Bg2", "Title2", Rgb(0xb094ff), Rgb(0xe1c0ec)},
                          {"Bg3", "Title3", Rgb(0xfface3), Rgb(0xffdde5)},
                          {"Bg4", "Title2", Rgb(0xb094ff), Rgb(0xe1c0ec)}};  // of the treasure room

struct BoosterSlot {
    const char* name;
    PropID booster;
};
constexpr BoosterSlot BoosterSlots[] = {{"Contain/Booster0", PropID::ThreeBallBooster},
                                        {"Contain/Booster1", PropID::FiveMovesBooster},
                                        {"Contain/Booster2", PropID::EnergyBooster}};

constexpr float PanelParked = 500, PanelHidden = 800;  // race panel's offset: initially, and after hiding
constexpr float PanelSpace = 100;

int TreasureLevel() {
    return Neighbours::treasureLevel();
}
const Look& CurrentLook() {
    return Looks[TreasureLevel() ? 3 : size_t(ConfigMgr::Instance().GetLevelHard())];
}

class LevelsReadyView final : public BaseView {
public:
    void ShowFail();
    void PlayAudio() {  // for clip events
        if (_isFail) SoundBase::Play("level_lose");
    }

    void StartInit() override;
    void ReinvokeInOnEnable() override;
    void OnDisable() override;
    void OnCloseClicked() override;
    void OnBeforeHideView() override;
    void FreezeOperation() override { EnableButtons(false); }
    void RecoverOperation() override { EnableButtons(true); }

private:
    Ref<Node> In(const std::string& path) const { return _contain->Find(path); }
    void EnableButtons(bool enable) {
        EnableButtonsUnlessGuided(*node, {"Contain/PlayBtn", "Contain/Play1Btn", "Contain/WatchAds/WatchBtn"}, enable);
    }
    void ShowBackground();
    void ShowPlayOrRetry();
    void ShowBonus();
    void StartClock(Ref<Node> sign);
    void OnClockTick();
    void ShowBonusTime();
    void ShowWinStreak();
    void ShowRacePanel();
    Routine BringRacePanel();
    void OnPropAdd(int id);
    void OnPlayClicked();
    void ShowPlayButtons();
    void PopWinStreakView();

    Part<ReadyGuide> _guide{this, ""};
    Part<Node> _contain{this, "Contain"}, _down{this, "Down"}, _race{this, "Breakthroughranking"};
    Part<Node> _target{this, "Contain/MagicBoxTarget"}, _fail{this, "Contain/Fail"};
    Part<Image> _targetImage{this, "Contain/MagicBoxTarget/TargetImage"}, _failBg{this, "Contain/Fail/FailBg"};
    Part<Node> _playBtn{this, "Contain/PlayBtn"}, _playBtnBesideAd{this, "Contain/Play1Btn"};
    Part<Node> _watchAds{this, "Contain/WatchAds"}, _multipleTip{this, "Contain/TipUpDoubleRewards"};
    Part<Node> _signs{this, "Contain/AdditionalAllRoot"}, _signHook{this, "Contain/Pothook"};
    Part<Node> _boosterTitle{this, "Contain/BoosterTitle"};
    Part<Node> _winStreak{this, "Contain/WinStreak"}, _streakBox{this, "Contain/WinStreak/MagicBox"};
    Part<Node> _streakLocked{this, "Contain/WinStreak/Unlock"};
    std::array<Ref<BoosterView>, std::size(BoosterSlots)> _boosters;
    Ref<Text> _bonusTime;  // countdown on the double-reward sign
    Ref<Animator> _clockAni;
    bool _isFail = false;
};

const Registered<LevelsReadyView> LevelsReadyViewClass("LevelsReadyView");
const Operation<LevelsReadyView> PlayAudio("PlayAudio", &LevelsReadyView::PlayAudio);

void LevelsReadyView::StartInit() {
    BaseView::StartInit();
    for (const char* button : {"Contain/PlayBtn", "Contain/Play1Btn"}) InitButton(button, [this] { OnPlayClicked(); });
    InitButton("Contain/Close", [this] { InvokeCloseEvent(); });
    InitButton("Contain/WinStreak/Button", [this] { PopWinStreakView(); });
    for (size_t i = 0; i < _boosters.size(); i++) _boosters[i] = node->Find(BoosterSlots[i].name)->Get<BoosterView>();
    _race->SetY(_down->Position().y - PanelParked);
}

void LevelsReadyView::ReinvokeInOnEnable() {
    BaseView::ReinvokeInOnEnable();
    if (Cache.IsMainScene()) _isFail = false;
    ConfigMgr::Instance().LoadCurLevelConf();
    EnumEventIntParam::Register(EventDefine::PropAdd, {this, &LevelsReadyView::OnPropAdd});
    for (size_t i = 0; i < _boosters.size(); i++) _boosters[i]->Init(BoosterSlots[i].booster);
    _boosterTitle->SetOn(!std::ranges::all_of(
        BoosterSlots, [](const BoosterSlot& slot) { return GlobalConf::IsLock(slot.booster, User().Level); }));
    ShowBackground();
    ShowBonus();
    ShowPlayOrRetry();
    ShowPlayButtons();
    ShowRacePanel();
    _guide->JudgeGuide();
    if (User().Level == 2) Neighbours::removeShowLevelReady();
    Cache.IsOpenLevelReady = true;
}

void LevelsReadyView::OnDisable() {
    KillTweens(_race.Get());
    _race->SetAlpha(0);
    _race->SetY(_down->Position().y - PanelHidden);
    EnumEventIntParam::UnRegister(EventDefine::PropAdd, {this, &LevelsReadyView::OnPropAdd});
    SecClock::RemoveListener({this, &LevelsReadyView::OnClockTick});
}

void LevelsReadyView::OnPropAdd(int id) {
    for (const auto& booster : _boosters) {
        if (booster->Id() == PropID(id)) booster->UpdatePropNum();
    }
}

// --- Contents

void LevelsReadyView::ShowBackground() {
    const Look& current = CurrentLook();
    for (const Look& look : Looks) In(look.background)->SetOn(&look == &current);
    const int level = TreasureLevel() ? Neighbours::treasureRound() : User().Level;
    In(std::string(current.background) + "/Title/Level")
        ->Get<Text>()
        ->SetKey(TreasureLevel() ? "^round" : "^levels", {std::to_string(level)});
}

void LevelsReadyView::ShowPlayOrRetry() {
    _target->SetOn(!_isFail);
    _fail->SetOn(_isFail);
    _winStreak->SetOn(!_isFail);
    for (const char* text : {"PlayBtn/BtnText", "Play1Btn/BtnText", "WatchAds/WatchBtn/BtnText"}) {
        In(text)->Get<Text>()->SetKey(_isFail ? "^try_again" : "^play");
    }
    if (_isFail) {
        _failBg->fields.color = CurrentLook().box;
    } else {
        LevelController::ShowTarget(*_targetImage);
        ShowWinStreak();
    }
}

// Adds a second play button, with a free booster for a rewarded video, if one is available.
void LevelsReadyView::ShowPlayButtons() {
    const bool hasVideo = User().Level >= GlobalConf::GetInt(GlobalConfig::WatchAdsRandBooster) &&
                          !User().EnergyEmpty() && Ads().HasLeft(FreeVideo::Booster) &&
                          AdsMgr::Instance().IsVideoReady();
    _playBtn->SetOn(!hasVideo);
    _playBtnBesideAd->SetOn(hasVideo);
    _watchAds->SetOn(hasVideo);
}

void LevelsReadyView::ShowFail() {
    _isFail = true;
    GameDataMgr::Instance().FailSetTemp();
    User().ClearCacheWinNum();
    ShowPlayOrRetry();
    PlayAudio();
    MusicBase::StopMusic();
}

// Shows the reward multiplier: hard levels pay more, and the double-reward item doubles that.
void LevelsReadyView::ShowBonus() {
    const HardType hard = TreasureLevel() ? HardType::Normal : ConfigMgr::Instance().GetLevelHard();
    const bool isDouble = Inventory().HasInfiniteItem(PropID::DoubleReward);
    const int multiple = (int(hard) + 1) * (isDouble ? 2 : 1);
    std::string sign;  // 1: extra coins and countdown, 2: countdown, 3: extra coins, 4: treasure room
    if (hard != HardType::Normal) {
        sign = isDouble ? "Additional1" : "Additional3";
    } else if (isDouble) {
        sign = "Additional2";
    } else if (TreasureLevel()) {
        sign = "Additional4";
    }
    const Ref<Node> root = _signs;
    for (const char* each : {"Additional1", "Additional2", "Additional3", "Additional4"}) {
        root->Find(each)->SetOn(each == sign);
    }
    _signHook->SetOn(!sign.empty());
    SecClock::RemoveListener({this, &LevelsReadyView::OnClockTick});
    if (sign.empty()) return;
    root->Get<Clips>()->Play("Additional");
    const Ref<Node> shown = root->Find(sign);
    if (isDouble) StartClock(shown);
    if (hard != HardType::Normal) {
        shown->Find("GoldNum")->Get<Text>()->SetText("+" + std::to_string(ConfigMgr::GetAdditionalValue(hard)));
    }
    if (multiple == 1) return;
    const std::string times = "x" + std::to_string(multiple);
    shown->Find("Bg/RewardsNum")->Get<Text>()->SetText(times);
    const Ref<Node> tip = _multipleTip;
    tip->Get<MultipleTip>()->AddMultiple(multiple);
    const Ref<Button> help = shown->Find("Bg/HelpBtn")->Get<Button>();
    help->onClick.Clear();
    help->onClick.Add({this, [root, tip, help] {
                           SoundBase::Play("common_bubble");
                           root->Get<Clips>()->Play("AdditionalClick");
                           EffectMgr::OpenTip(tip, help);
                       }});
}

void LevelsReadyView::StartClock(Ref<Node> sign) {
    _bonusTime = sign->Find("Time")->Get<Text>();
    _clockAni = sign->Find("Clock")->Get<Animator>();
    _clockAni->Stop();
    _clockAni->Sample("Clock");
    ShowBonusTime();
    SecClock::AddListener({this, &LevelsReadyView::OnClockTick});
}

void LevelsReadyView::OnClockTick() {
    if (!Inventory().HasInfiniteItem(PropID::DoubleReward)) {
        EffectMgr::CloseTip(_multipleTip);
        return ShowBonus();
    }
    if (!_clockAni->IsPlaying()) _clockAni->Play("Clock");
    ShowBonusTime();
}

void LevelsReadyView::ShowBonusTime() {
    _bonusTime->SetText(TimeUtil::SecStringFormat(Inventory().GetInfiniteItemTime(PropID::DoubleReward)));
}

void LevelsReadyView::ShowWinStreak() {
    const bool isOpen = User().IsOpenWinStreak();
    _streakBox->SetOn(isOpen);
    _streakLocked->SetOn(!isOpen);
    const Ref<Node> box = isOpen ? _streakBox.Get() : _streakLocked.Get();
    const Look& look = CurrentLook();
    box->Get<Image>()->fields.color = look.box;
    box->Find("Light")->Get<Image>()->fields.color = look.light;
    for (const char* title : {"Title1", "Title2", "Title3"}) box->Find(title)->SetOn(title == std::string(look.title));
    if (!isOpen) {
        const std::string level = std::to_string(GlobalConf::GetInt(GlobalConfig::WinSteakOpenLevel));
        return box->Find("LevelTxt")->Get<Text>()->SetKey("^unlock_tip", {level});
    }
    const int wins = User().ContinuousWin;
    box->Find("Progress/Img")->Get<Image>()->fields.fill.amount = float(wins) / UserModule::MaxWinStreak;
    box->Find("Progress/ProgressText")
        ->Get<Text>()
        ->SetText(std::to_string(wins) + "/" + std::to_string(UserModule::MaxWinStreak));
    box->Find("RewardsImg")->Get<Image>()->SetPicture(WinStreakBox(wins));
}

// --- The race panel

void LevelsReadyView::ShowRacePanel() {
    const auto panel = _race->Get<ReadyPanel>();
    const bool isShown = panel && Cache.IsMainScene() && panel->IsWanted();
    _contain->SetY(isShown ? 0 : -PanelSpace);
    if (!isShown) return _race->SetOn(false);
    _race->SetAlpha(0);
    _race->SetOn(true);
    Run(BringRacePanel());
}

Routine LevelsReadyView::BringRacePanel() {
    co_await Seconds(0.1);
    _race->SetAlpha(1);
    MoveY(_race, _down->Position().y, 0.5).Ease(Ease::InOutBack);
    _race->Get<ReadyPanel>()->Refresh();
}

void LevelsReadyView::OnBeforeHideView() {
    BaseView::OnBeforeHideView();
    if (_race->IsOn()) Fade(_race, 0, 0.2);
}

// --- Playing and closing

void LevelsReadyView::OnPlayClicked() {
    _guide->RemoveGuideView();
    if (User().EnergyEmpty()) return OpenMoreLives();
    if (_isFail) SoundBase::StopSound();
    if (!ReadyNextLevel(GetUseProp(*node))) return;
    LoadingMgr::LoadGame();
}

void LevelsReadyView::OnCloseClicked() {
    if (!_isFail) return BaseView::OnCloseClicked();
    if (!IsFreeze()) LoadingMgr::LoadMain();
}

void LevelsReadyView::PopWinStreakView() {
    if (!User().IsOpenWinStreak()) return;
    SoundBase::Play("alert_show");
    _race->SetOn(false);
    SlideTo("WInStreakView");
}

}  // namespace

bool IsPastLastLevel() {
    return !Neighbours::isInGarden() && LevelConfMgr::IsLevelMax(User().Level);
}

const char* NextLevelPopup() {
    return IsPastLastLevel() ? "LevelMax" : "LevelsReady";
}

void OpenMoreLives() {
    UIMgr::Instance->ChangeTopViewStyle(PopupStyle::MoveOutLeft);
    UIMgr::Instance->PopView("MoreLives", PopType::HideParent, PopupStyle::MoveInRight);
}

bool ReadyNextLevel(std::vector<PropID> boosters, PropID adProp) {
    const int level = TreasureLevel() ? TreasureLevel() : User().Level;
    if (GameDataMgr::Instance().ReadyGame(level, std::move(boosters), adProp)) return true;
    UIMgr::Instance->PopView("LevelBroken", PopType::Normal, PopupStyle::Bounce);
    return false;
}

void ShowRetry() {
    const auto view = UIMgr::Instance->Open<LevelsReadyView>("LevelsReady", PopType::CloseAll);
    if (view) view->ShowFail();
}
