#include "shop/piggy_views.h"

#include <cmath>

#include "assets/dynamic_image.h"
#include "assets/sound_base.h"
#include "assets/webp_async_loader.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/neighbours.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/prop_view.h"
#include "shop/buy_button.h"
#include "shop/neighbours.h"
#include "shop/no_shown_controller.h"
#include "shop/piggy_bank_conf.h"
#include "shop/piggy_bank_data.h"
#include "ui/popups/help_view_base.h"
#include "ui/popups/ui_mgr.h"

namespace {

enum PigSize { OnButton, InLevel, OnPage };
std::string PigName(PigSize size, int level = PiggyBank().PiggyLevel) {
    return "piggy_icon_" + std::to_string(size) + "0" + std::to_string(level);
}
void ShowPig(Ref<Image> pig, const std::string& name) {
    pig->node->Get<DynamicStringImage>()->SetSpriteByName(name, "PiggyBank");
}

const char* PiggyTitle() {
    constexpr const char* Titles[] = {"^piggybank_title", "^piggybank_silver", "^piggybank_gold", "^piggybank_diamond"};
    return Titles[PiggyBank().PiggyLevel - 1];
}

// --- Home button and home tasks

class PiggyBankButton final : public HomeIcon {
public:
    bool IsOpen() override {
        if (PiggyBank().IsOpenPiggy()) LogHelp::LogDebug(LogLabel::System, "JudgeShowPiggyIcon!!!");
        return PiggyBank().IsOpenPiggy();
    }
    void OnPress() override {
        LogHelp::LogDebug(LogLabel::System, "OnPiggyBankClick");
        HomeView::Instance->Open({"PiggyPage"});
    }
    void OnCreate() override {
        Show();
        EnumEvent::Register(EventDefine::PiggyBankLevelUp, {this, &PiggyBankButton::Show});
    }
    void OnEnable() override {
        if (PiggyBank().CanBuyPiggyBank()) Run(DrawAttention(_pig));
    }

private:
    void Show() {
        ShowPig(_pig, PigName(OnButton));
        _coins->SetText(std::to_string(PiggyBank().CurBankCoin));
        for (Node* full : {&*_fullLabel, &*_gold, &*_gold1, &*_fullEyes}) full->SetOn(PiggyBank().IsMax);
        _eyes->SetOn(!PiggyBank().IsMax);
    }

    Part<Image> _pig{this, "PigBg/Pig"};
    Part<Node> _eyes{this, "PigBg/Pig/Eyes"}, _fullEyes{this, "PigBg/Pig/FullEyes"};
    Part<Node> _fullLabel{this, "ShowFull"}, _gold{this, "PigBg/Gold"}, _gold1{this, "PigBg/Gold1"};
    Part<Text> _coins{this, "ShowTxt/Txt"};
};
const Registered<PiggyBankButton> PiggyBankButtonClass("PiggyBankButton");

bool IsReminderDue() {
    PiggyBankData& bank = PiggyBank();
    if (!bank.IsOpenPiggy()) return false;
    if (bank.IsFirstPurchase || bank.IsFirstMax) {
        LogHelp::LogDebug(LogLabel::System, "{}!!!!", bank.IsFirstPurchase ? "IsFirstPurchase" : "IsFirstMax");
        return true;
    }
    if (!bank.IsMax || TimeUtil::Now() < bank.PopPiggyTime || !GameDataMgr::Instance().IsGameBack) return false;
    bank.SetNextPiggyPopTime();
    return true;
}

bool IsPayoutUnshown() {
    constexpr int FirstLevel = 26;
    if (!NoShownController::Instance().IsEmpty()) return false;  // presented with those purchases
    if (!Cache.IsFirstMain || User().Level < FirstLevel || !PiggyBank().IsBuyPiggySuceess) return false;
    WebpAsyncLoader::Instance().TryPrepare("PiggyBank/" + PigName(OnPage) + ".bytes");
    return true;
}

bool IsStartDue() {
    const int level = User().Level;
    if (PiggyBank().IsOpenPiggy() || level < GlobalConf::GetInt(GlobalConfig::PiggyOpenLevel)) return false;
    PiggyBank().InitPiggyBankValue();
    return true;
}

const HomeTask MainTaskPiggyNoShow(EMainTaskType::PiggyNoShow, IsPayoutUnshown,
                                   {.view = "PiggyReceive", .style = PopupStyle::None, .slides = false},
                                   {.isStillWanted = [] { return PiggyBank().IsBuyPiggySuceess; }, .movesIn = true});
const HomeTask MainTaskPiggyBank(EMainTaskType::PiggyBank, IsReminderDue, {"PiggyPage"}, {.dismissed = [] {
                                     PiggyBank().FirstPurchaseCallBack();
                                     PiggyBank().FirstMaxCallBack();
                                 }});
const HomeTask MainTaskPiggyBankStart(EMainTaskType::PiggyBankStart, IsStartDue, {"PiggyPage"});

// --- After a won level

class PiggyGoldView final : public BaseView {
public:
    bool IsAllowBlankClick() const override { return false; }
    bool IsNeedStopEventSystem() const override { return false; }

    // The tier is read at each opening, so the cached view needn't listen for its change.
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        ResetPose();
        ShowPig(_pig, PigName(InLevel));
        _times = PiggyTiers().GetMultiplier(PiggyBank().PiggyLevel);
        _multiplier->SetText("x" + std::to_string(_times));
        _isTreasure = Neighbours::isInGarden();
        _won =
            _isTreasure ? PiggyTiers().GetTreasureCoins(PiggyBank().PiggyLevel) : GameDataMgr::Instance().RewardGoldNum;
        _gold->SetText(std::to_string(_won));
        _saved->SetText(std::to_string(PiggyBank().CurBankCoin));
        MainGame::Instance->HideTap();
        const bool wasFull = PiggyBank().IsMax && !PiggyBank().IsFirstMax;
        if (wasFull) PiggyBank().SetNextPiggyGoldTime();
        node->Get<Clips>()->Play(std::string("Ani_UI_PiggyGold") + (_isTreasure ? "_Treasure" : "") +
                                 (wasFull ? "_Full" : ""));
    }

    void OnCloseClicked() override {
        if (IsFreeze()) return;
        LogHelp::LogDebug(LogLabel::System, "OnCloseClicked");
        BaseView::OnCloseClicked();
        EffectMgr::CloseViewEffect(_tip, {this, [this] { _tip->SetOn(false); }});
        std::exchange(OnDidDismiss, {})();  // the level continues during the close animation
    }

    void GoldUpdateAni() { Count(_won, _won * _times, 0.4); }
    void GoldLessAni() { Count(_won * _times, 0, 0.5); }
    void GoldLessInTreasureAni() { Count(_won, 0, 0.5); }
    void PopCoinsTxtAni() {
        _tip->SetOn(true);
        EffectMgr::PopViewEffect(_tip);
    }
    void CoinInSound() { Run(PlayCoins("build_coins_end")); }
    void CoinMaxInSound() { Run(PlayCoins("pig_gold")); }

private:
    // Its four clips don't all animate the same properties.
    void ResetPose() {
        KillTweens(this);
        _tip->SetOn(false);
        _multiplier->node->Parent()->SetOn(true);
        for (const Ref<Node>& coin : _coins->Children()) coin->SetAlpha(1);
    }
    void Count(int from, int to, double seconds) {
        TweenValue(this, from, to, seconds,
                   {this, [this](float coins) { _gold->SetText(std::to_string(int(std::floor(coins)))); }});
    }
    Routine PlayCoins(const char* sound) {
        for (int i = 0; i < 6; i++) {
            SoundBase::Play(sound);
            co_await Seconds(0.15);
        }
    }

    Part<Image> _pig{this, "Pig"};
    Part<Text> _gold{this, "GoldNum"}, _multiplier{this, "Multiplier/MultiplierTxt"};
    Part<Text> _saved{this, "Bg/TipRoot/CoinTip/CoinTxt"};
    Part<Node> _tip{this, "Bg/TipRoot"}, _coins{this, "Coins"};
    int _won = 0, _times = 0;
    bool _isTreasure = false;
};
const Registered<PiggyGoldView> PiggyGoldViewClass("PiggyGoldView");
const Operation<PiggyGoldView> Filling[] = {{"GoldUpdateAni", &PiggyGoldView::GoldUpdateAni},
                                            {"GoldLessAni", &PiggyGoldView::GoldLessAni},
                                            {"GoldLessInTreasureAni", &PiggyGoldView::GoldLessInTreasureAni},
                                            {"PopCoinsTxtAni", &PiggyGoldView::PopCoinsTxtAni},
                                            {"CoinInSound", &PiggyGoldView::CoinInSound},
                                            {"CoinMaxInSound", &PiggyGoldView::CoinMaxInSound}};

// --- Offer and help popups

class PiggyPageView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("Helpbtn", [] { UIMgr::Instance->PopView("PiggyHelp", PopType::Overlay, PopupStyle::None); });
        LogHelp::LogDebug(LogLabel::System, "PiggyPageView StartInit!!!");
        if (!PiggyBank().IsOpenPiggy()) {
            PiggyBank().FirstOpenPigCallBack();
            JudgeIcon("PiggyBankButton");
        }
        ShowBank();
        EnumEvent::Register(EventDefine::PiggyBankLevelUp, {this, &PiggyPageView::ShowBank});
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        PiggyBankData& bank = PiggyBank();
        if (bank.IsFirstPurchase) bank.FirstPurchaseCallBack();
        if (bank.IsFirstMax) bank.FirstMaxCallBack();
        const char* key = bank.IsMax               ? "^piggybank_illustrate.full"
                          : bank.CanBuyPiggyBank() ? "^piggybank_illustrate.justfull"
                                                   : "^piggybank_illustrate.just";
        const bool hasEnough = bank.IsMax || bank.CanBuyPiggyBank();
        const int coins = hasEnough ? bank.CurBankCoin : PiggyTiers().GetPurchaseCoin(bank.PiggyLevel);
        _showTxt->SetKey(key, {std::to_string(coins)});
    }

    void ShowPopupStyle(bool isHide) override {
        const bool wasBouncedOut = node->Scale().x == 0;  // by a popup that covered it
        if (!isHide || wasBouncedOut) return BaseView::ShowPopupStyle(isHide);
        OnShowCompleted();
    }

    // Counts up the coins that were won since the page was last seen.
    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        if (_shown == PiggyBank().CurBankCoin) return;
        TweenValue(this, _shown, PiggyBank().CurBankCoin, 0.75, {this, &PiggyPageView::ShowCoins})
            .Then(this, &PiggyPageView::ShowButton);
    }

private:
    void ShowBank() {
        LogHelp::LogDebug(LogLabel::System, "PiggyViewUpdate");
        const int tier = PiggyBank().PiggyLevel;
        _title->SetKey(PiggyTitle());
        _pig->SetPicture("PiggyBank/" + PigName(OnPage));
        const int enough = PiggyTiers().GetPurchaseCoin(tier), most = std::max(PiggyTiers().GetMaxRewards(tier), 1);
        _purchaseCoin->SetText(std::to_string(enough));
        _purchaseMark->SetAt({_progress->node->GetSize().width * float(enough) / float(most), _purchaseMark->At().y});
        _maxCoin->SetText(std::to_string(PiggyTiers().GetMaxRewards(tier)));
        _buy->Sell(PiggyTiers().GetShopId(tier), TAPayScene::BuyPiggyBank);
        _discount->SetKey("^piggybank_off", {std::to_string(PiggyTiers().GetDiscount(tier))});
        ShowCoins(float(PiggyBank().CurBankCoin));
        ShowButton();
    }
    void ShowCoins(float coins) {
        _shown = int(std::floor(coins));
        _coins->SetText(std::to_string(_shown));
        _progress->fields.fill.amount = coins / float(std::max(PiggyTiers().GetMaxRewards(PiggyBank().PiggyLevel), 1));
    }
    void ShowButton() {
        const bool canBuy = PiggyBank().CanBuyPiggyBank();
        _buy->node->Get<Button>()->interactable = canBuy;
        _normalBtn->SetOn(canBuy);
        _grayBtn->SetOn(!canBuy);
        _discount->node->Parent()->SetOn(PiggyBank().IsMax);
    }

    Part<Text> _title{this, "TitleBg/TitleText"}, _showTxt{this, "ShowTxt"}, _coins{this, "PigRoot/CoinTip/CoinTxt"};
    Part<Text> _purchaseCoin{this, "PigProBg/PurchaseCoin/CoinTxt"}, _maxCoin{this, "PigProBg/MaxCoin/CoinTxt"};
    Part<Text> _discount{this, "BuyBtn/Discount/DiscountTxt"};
    Part<Image> _pig{this, "PigRoot/Pig"}, _progress{this, "PigProBg/progress"};
    Part<BuyButton> _buy{this, "BuyBtn"};
    Part<Node> _normalBtn{this, "BuyBtn/NormalBtn"}, _grayBtn{this, "BuyBtn/GrayBtn"};
    Part<Node> _purchaseMark{this, "PigProBg/PurchaseCoin"};
    int _shown = 0;
};
const Registered<PiggyPageView> PiggyPageViewClass("PiggyPageView");

class HelpPiggyView final : public HelpViewBase {
public:
    void StartInit() override {
        HelpViewBase::StartInit();
        UpdateTitle();
        EnumEvent::Register(EventDefine::PiggyBankLevelUp, {this, &HelpPiggyView::UpdateTitle});
    }

private:
    void UpdateTitle() { _title->SetKey(PiggyTitle()); }
    const char* HelpAniName() const override { return "Ani_PiggyHelp"; }

    Part<Text> _title{this, "PigTitle"};
};
const Registered<HelpPiggyView> HelpPiggyViewClass("HelpPiggyView");

// --- Payout: one tap breaks the bank, the next collects the coins. They are granted when the popup opens.

constexpr const char* RedPiggyEff = "FX_Func_PigRec_Red";
constexpr const char* PurPlePiggyEff = "FX_Func_PigRec_Purple";
constexpr const char* GoldPiggyEff = "FX_Func_PigRec_Gold";
constexpr const char* CrystalPiggyEff = "FX_Func_PigRec_Crystal";

Routine ShowNextTier() {
    co_await Until([] { return HomeView::Instance->IsIdle(); });
    if (!Neighbours::isJokerWaiting()) HomeView::Instance->Open({"PiggyPage"});
}

// Its task callback runs when the coins have landed.
class PiggyReceiveView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        LogHelp::LogDebug(LogLabel::System, "StartInit");
        const int level = PiggyBank().PiggyLevel;
        _paid = PiggyBank().PayOut();
        NoShownController::Instance().IsHavePiggy = false;
        ShowPig(_pig, PigName(OnPage, level));
        constexpr const char* Effects[] = {RedPiggyEff, PurPlePiggyEff, GoldPiggyEff, CrystalPiggyEff};
        Assets::Make(Effects[level - 1], _aniRoot);
        PropView::ReadyWebpIcon(PropID::BigGold);
        EffectMgr::PulseTapLabel(_tap);
        PlayStep("Ani_PiggyReceive");
        SoundBase::Play("build_box_fly");
    }
    void OnShowCompleted() override {}  // stays frozen until a clip event

    // Hiding the popup stops the clip. Restart it, because the popup still waits for its event.
    void OnEnable() override {
        if (_stepClip) PlayStep(_stepClip);
    }

    void OnCloseClicked() override {
        if (IsFreeze() || _state == PiggyState::Jump) return;
        ChangeViewState(ViewState::Freeze);
        if (_state == PiggyState::Stay) return Break();
        Collect();
    }

    void AniPiggyReceiveEvent() { AwaitTap(PiggyState::Stay); }
    void BreakAudio() { SoundBase::Play("pig_open"); }
    void SetRewardSprite() { PropView::Show(_reward, PropID::BigGold, _paid, true); }
    void AniPiggyBreakEvent() { AwaitTap(PiggyState::Break); }
    void AniCloseViewEvent() { UIMgr::Instance->CloseView(*this); }

private:
    enum class PiggyState { Jump, Stay, Break };

    void PlayStep(const char* clip) {
        _stepClip = clip;
        node->Get<Clips>()->Play(clip);
    }

    void AwaitTap(PiggyState state) {
        _stepClip = nullptr;
        _state = state;
        BaseView::OnShowCompleted();
    }

    void Break() {
        KillTweens(_tap.Get());
        Scale(_tap, 0, 0.38).Then(this, [this] {
            _tap->Get<Text>()->SetKey("^tap_open");
            EffectMgr::PulseTapLabel(_tap);
        });
        PlayStep("Ani_PiggyReceive_Break");
    }

    void Collect() {
        GotRewardsEffect::Instance->MainShowRewards(_paid, {}, [callBack = TakeMainTask()] {
            callBack();
            if (HomeView::Instance) HomeView::Instance->Run(ShowNextTier());
        });
        EnumEvent::Dispatch(EventDefine::PiggyBankLevelUp);
        PlayStep("Ani_PiggyReceive_Close");
    }

    Part<Image> _pig{this, "Pig"};
    Part<Node> _aniRoot{this, "AniRoot"}, _reward{this, "BigImageProp"}, _tap{this, "Tap"};
    PiggyState _state = PiggyState::Jump;
    const char* _stepClip = nullptr;  // null while it waits for a tap
    int _paid = 0;
};
const Registered<PiggyReceiveView> PiggyReceiveViewClass("PiggyReceiveView");
const Operation<PiggyReceiveView> PiggyReceiveViewOperations[] = {
    {"AniPiggyReceiveEvent", &PiggyReceiveView::AniPiggyReceiveEvent},
    {"BreakAudio", &PiggyReceiveView::BreakAudio},
    {"SetRewardSprite", &PiggyReceiveView::SetRewardSprite},
    {"AniPiggyBreakEvent", &PiggyReceiveView::AniPiggyBreakEvent},
    {"AniCloseViewEvent", &PiggyReceiveView::AniCloseViewEvent}};

}  // namespace

bool ShowPiggyGold(std::function<void()> done) {
    if (!PiggyBank().IsOpenPiggy() || TimeUtil::Now() < PiggyBank().PiggyGoldTime) return false;
    const auto view = UIMgr::Instance->Open("PiggyGold");
    if (!view) return false;
    view->OnDidDismiss.Add(std::move(done));
    return true;
}
