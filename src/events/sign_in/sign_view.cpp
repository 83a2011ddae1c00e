// The daily sign-in popup. Signing in requires the server time.
#include "core/log_help.h"
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/sign_in/sign_act_module.h"
#include "events/sign_in/sign_brand_view.h"
#include "foundation/saves/user_module.h"
#include "home/pages/home_view.h"
#include "home/wardrobe/rewards_and_clothes_view.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/open_gift_view.h"
#include "ui/popups/base_view.h"
#include "ui/popups/blank_click.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr float ServerTimeout = 20;  // seconds

// The day to sign, or the one that was signed today.
int CalcSignDayIndex() {
    // The day follows from SignNum, the count of signed days in the streak. If yesterday was
    // signed, today is the day after it; otherwise the count itself is the answer, as it is once
    // today has been signed.
    const UserModule& user = User();
    // Without the server time nobody knows when yesterday was, but the streak that it belongs to still stands.
    const bool signedYesterday = VLDateOnline::IsUpdated()
                                     ? user.SignDayTime + UtcTimeUtil::DaySecond == user.GetTodayZeroByZone()
                                     : !HasSignedToday();
    // The modulo wraps a finished cycle: a SignNum equal to LastSignDay gives day 1, while 3 in
    // the middle of a cycle gives 4. On the other branch 3 stays 3, and 0 is raised to 1 so that
    // it names an existing card.
    return signedYesterday ? user.SignNum % LastSignDay + 1 : std::max(user.SignNum, 1);
}

class SignView final : public BaseView {
public:
    Listeners<> OnLastRewards;  // the rewards of the last day's gift have landed

    bool IsAllowBlankClick() const override { return false; }  // the panel handles it: a tap outside also signs in

    void StartInit() override {
        BaseView::StartInit();
        _playBtn->onClick.Add({this, [this] { SignDayClick(); }});
        _closeBtn->onClick.Add({this, [this] { OnCloseClicked(); }});
        _previewBtn->onClick.Add({this, [this] { EffectMgr::OpenTip(_preview, _previewBtn); }});
        OnBlackClicked = _blankClick->OnBlackClicked = {this, &SignView::OnBlankClicked};
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        // Set before InitSignData, which then leaves the cards unmarked; PlayStartEffect marks
        // them when it opens the popup for taps.
        _exitFlag = true;
        _isSucSign = _isOpenGift = false;
        // Records the current day first. With _oldZeroTime still at 0, the next TimeClick would
        // see a day change and set up the cards again.
        ResetClock();
        InitSignData();
        CurtainAnimation("SignIn_Start");
    }

    void OnEnable() override {
        // Success can change which day is due, so it rebuilds the cards; failure only changes the
        // button. OnDisable must remove the same three pairs of object and method.
        VLDateOnline::AddSuccessListener({this, &SignView::OnDataLoadCompleted});
        VLDateOnline::AddFailureListener({this, &SignView::UpdateBtnStatus});
        SecClock::AddListener({this, &SignView::TimeClick});
    }
    void OnDisable() override {
        VLDateOnline::RemoveSuccessListener({this, &SignView::OnDataLoadCompleted});
        VLDateOnline::RemoveFailureListener({this, &SignView::UpdateBtnStatus});
        SecClock::RemoveListener({this, &SignView::TimeClick});
        // CloseAwardEffect raises the speed for the closing clip, and without this a reused node
        // would play its next clips too fast.
        node->Get<Clips>()->speed = 1;
    }

    void ShowPopupStyle(bool) override {
        SetMaskAlpha(0);
        Sequence(this).Append(FadeMask(0.5f, 0.3)).Append(FadeMask(0.75f, 0.35)).Then(this, [this] {
            OnShowCompleted();
        });
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        LogHelp::LogDebug(LogLabel::SignIn, "Signview HidePopupStyle!!!");
        FadeMask(0, 0.5).Then(this, std::move(callBack));
    }

    void PlayStartEffect() {
        // From here on taps count. The flag is cleared before MarkDays, so a later InitSignData
        // may repeat the marks.
        _exitFlag = false;
        CurtainAnimation("SignIn_Loop");
        MarkDays();
    }

    void OnCloseClicked() override {
        // Tests and sets the flag in one step, so a second tap, or one while signing is under way,
        // does nothing. This way out closes without signing in.
        if (std::exchange(_exitFlag, true)) return;
        CloseAwardEffect();
        EffectMgr::CloseTip(_preview);
    }

    void EndEffectEvent() {
        if (!IsOnStack()) return;  // another popup is closing it already
        const Ref<Image> mask = PopMask->Get<Image>();
        // With the last day's gift open above, this view is not the top one and has to be removed
        // by itself. The mask that was hidden for the gift is switched on again first.
        if (std::exchange(_isOpenGift, false) && UIMgr::Instance->GetTopView().Get() != this) {
            mask->SetEnabled(true);
            UIMgr::Instance->DestorySignView();
        } else {
            UIMgr::Instance->DestoryTopViewFreeze();
        }
    }

private:
    // Returns null for a day without a card, which callers test. That is why asking for today + 1
    // on the last day is harmless.
    Ref<SignBrandView> Card(int day) const {
        const Ref<Node> card = node->Find("Panel/Brand" + std::to_string(day));
        return card ? card->Get<SignBrandView>() : nullptr;
    }

    void OnDataLoadCompleted(double) { InitSignData(); }

    void InitSignData() {
        SignIn().RefreshSignAward();
        for (int day = 1; day <= LastSignDay; day++) {
            if (const Ref<SignBrandView> card = Card(day)) card->InitBrandInfo(day, CalcSignDayIndex());
        }
        if (!_exitFlag) MarkDays();
        UpdateBtnStatus();
    }

    void MarkDays() {
        const int today = CalcSignDayIndex();
        const Ref<SignBrandView> card = Card(today), next = Card(today + 1);
        // Today's card is highlighted only once the server time confirms which day it is. The next
        // card is announced only after today's has been signed.
        if (card && VLDateOnline::IsUpdated()) card->ShowAwardEffect();
        if (next && HasSignedToday()) next->PlayTomorrowEffect();
    }

    // --- The button

    void UpdateBtnStatus() {
        if (VLDateOnline::IsUpdated()) return SetBtnNormal();
        if (VLDateOnline::IsUpdating()) return SetBtnLoading();
        SetBtnRetry();
    }
    void SetBtnNormal() {
        // ShowButton must come first: it makes the button tappable and stops the countdown, and
        // SetSignTime then reverses both if today is already signed.
        ShowButton("^dailybonus.message.normal", false);
        SetSignTime();
    }
    void SetBtnLoading() {
        ShowButton("^dailybonus.message.loading", false);
        CoverButton(true);
    }
    void SetBtnRetry() { ShowButton("^dailybonus.message.retry", true); }
    void SetSignTime() {
        _isUpdateTime = HasSignedToday();
        if (!_isUpdateTime) return;
        CoverButton(false);
        UpdataTimeTxt();
    }

    void ShowButton(const char* explanation, bool isRetry) {
        _isUpdateTime = false;
        _playBtn->interactable = true;
        _timeImg->SetOn(false);
        _btnText->SetOn(!isRetry);
        _retryText->SetOn(isRetry);
        _retryImage->SetOn(isRetry);
        _explain->SetKey(explanation);
    }
    void CoverButton(bool isWaiting) {  // with the spinner or the countdown
        _playBtn->interactable = false;
        _timeImg->SetOn(true);
        _spinner->SetOn(isWaiting);
        _coolDown->node->SetOn(!isWaiting);
    }

    void TimeClick() {
        constexpr int ClockStart = 2;  // ticks
        if (_isUpdateTime) {
            // The counter keeps growing past ClockStart, so the clip is started once per
            // countdown, until ResetClock sets the counter back to 0.
            if (++_clockTicks == ClockStart) _clock->Play("Clock");
            UpdataTimeTxt();
        }
        const int64_t today = User().GetTodayZeroByZone(), before = std::exchange(_oldZeroTime, today);
        // The zero time grows when midnight passes, say from 86400 to 172800, and the cards then
        // move to the new day. After a successful sign-in this is skipped, so that it can't
        // disturb the closing effects.
        if (before < today && !_isSucSign) InitSignData();
    }

    void UpdataTimeTxt() { _coolDown->SetText(TimeUtil::SecStringFormat(std::max(TimeToNextSign(), int64_t(0)))); }

    void ResetClock() {
        _clock->Sample("Clock");
        _clock->Stop();
        _clockTicks = 0;
        _oldZeroTime = User().GetTodayZeroByZone();
    }

    void SignDayClick() {
        if (VLDateOnline::IsUpdated()) {
            OnExitClick();
        } else if (!VLDateOnline::IsUpdating()) {
            VLDateOnline::UpdateServerTime(ServerTimeout);
            // Shows the request's state at once instead of waiting for a listener to report its
            // result.
            UpdateBtnStatus();
        }
    }

    // --- Signing

    // A tap outside the panel, or the back key. An open preview is closed first.
    bool OnBlankClicked() {
        if (!_preview->IsOn()) return OnExitClick();
        EffectMgr::CloseTip(_preview);
        return true;
    }

    bool OnExitClick() {
        // The result is true even for an ignored tap. The flag stays set afterwards, so
        // SignInDaily runs at most once per opening.
        if (std::exchange(_exitFlag, true)) return true;
        _isSucSign = SignInDaily();
        if (_isSucSign) {
            Run(SignInEffect());
        } else {
            CloseAwardEffect();
        }
        return true;
    }

    Routine SignInEffect() {
        // Runs after SignInDaily has succeeded, so this is the day just signed and today + 1 is
        // tomorrow's card.
        const int today = CalcSignDayIndex();
        if (const Ref<SignBrandView> card = Card(today)) card->PlaySignInEffect();
        if (const Ref<SignBrandView> next = Card(today + 1)) {
            // Only waited for if there is a next card: closing starts 0.7 seconds after the sign
            // effect in mid-cycle, but 0.5 seconds after it on the last day.
            co_await Seconds(0.2);
            next->PlayTomorrowEffect();
        }
        PlayAwardEffect();
        co_await Seconds(0.5);
        CloseAwardEffect();
    }

    void PlayAwardEffect() {
        UIMgr::Instance->SetAutoMoveIn(true);
        const int day = User().SignNum;
        const std::vector<Prop> awards = SignIn().GetSignAwardList(day);
        if (day == LastSignDay) return OpenLastGift(awards);
        // The start position has to be set before the rewards are shown, so that they fly from the
        // signed card.
        if (const Ref<SignBrandView> card = Card(day)) GotRewardsEffect::Instance->SetShowItemView(card->GetAwardPos());
        HomeView::Instance->UIMoveIn();  // brings in the bars that the rewards fly to
        GotRewardsEffect::Instance->MainShowRewardsByProps(awards, TakeMainTask());
    }

    // Takes the rewards by value because the routine outlives the caller's local list.
    // CloseAwardEffect starts 0.5 seconds after it, so the clothes appear about 0.65 seconds into
    // the closing.
    Routine DelayShowRoleRewards(RewardList rewards) {
        co_await Seconds(1.15);
        PopMask->Get<Image>()->SetEnabled(false);
        ShowRewardsAndClothes(rewards, PopType::Overlay, TakeMainTask());
    }

    void OpenLastGift(const std::vector<Prop>& awards) {
        _isOpenGift = true;
        RewardList rewards = ToRewards(awards);
        // Only the last award is checked, so clothes must stand at the end of the day's list to
        // get their own view.
        if (!awards.empty() && awards.back().Id == PropID::RoleClothes) {
            Run(DelayShowRoleRewards(std::move(rewards)));
            return;
        }
        PopMask->Get<Image>()->SetEnabled(false);
        const auto gift = UIMgr::Instance->Open<OpenGiftView>("OpenGift", PopType::Overlay, PopupStyle::None);
        if (!gift) return;
        gift->style = GiftStyle::Blue;
        gift->SetRewards(rewards);
        // The listeners are copied and the view isn't captured, because EndEffectEvent can remove
        // it while the gift is still open. They are called before the main task is reported done.
        gift->OnFlyCompletedEvent.Add([landed = OnLastRewards, done = TakeMainTask()] {
            landed();
            done();
        });
    }

    // Shared by closing with and without signing. Callers set _exitFlag first, so it runs once per
    // opening. It only starts the effects; EndEffectEvent removes the popup.
    void CloseAwardEffect() {
        CurtainAnimation("SignIn_End");
        const Ref<Clips> clips = node->Get<Clips>();
        // At this speed a clip of one second takes 0.8 seconds.
        clips->speed = 1.25f;
        clips->Play("Ani_SignView_End");
        for (int day = 1; day <= LastSignDay; day++) {
            if (const Ref<SignBrandView> card = Card(day)) card->CloseHideEffect();
        }
        Sequence(this).Append(FadeMask(0.65f, 0.5)).Append(FadeMask(0, 0.2));
    }

    void CurtainAnimation(const std::string& name) {
        _curtainLeft->Play(name);
        _curtainRight->Play(name);
    }

    Part<Button> _playBtn{this, "Panel/PlayBtn"}, _previewBtn{this, "Panel/Brand7/AwardBtn"};
    Part<Node> _timeImg{this, "Panel/PlayBtn/TimeImg"}, _preview{this, "Panel/Brand7/ItemPanel/TipRoot"};
    Part<Text> _coolDown{this, "Panel/PlayBtn/TimeImg/CoolDown"}, _explain{this, "ExplainTxt"};
    Part<Button> _closeBtn{this, "Panel/Title/Close"};
    Part<BlankClick> _blankClick{this, "Panel"};
    Part<Node> _btnText{this, "Panel/PlayBtn/BtnText"}, _spinner{this, "Panel/PlayBtn/TimeImg/Waiting"};
    Part<Node> _retryText{this, "Panel/PlayBtn/RetryText"}, _retryImage{this, "Panel/PlayBtn/RetryImage"};
    Part<Clips> _curtainLeft{this, "CurtainLeft"}, _curtainRight{this, "CurtainRight"};
    Part<ClipPlayer> _clock{this, "Panel/PlayBtn/TimeImg/CoolDown/Clock"};
    int _clockTicks = 0;
    bool _exitFlag = true;  // taps are ignored
    bool _isSucSign = false, _isOpenGift = false, _isUpdateTime = false;
    // The start of the day last seen by TimeClick, compared with the current one to notice
    // midnight.
    int64_t _oldZeroTime = 0;
};

const Registered<SignView> SignViewClass("SignView");
// SignView itself calls neither of these two methods. They are reached through the registered
// strings, so renaming a string breaks that link.
const Operation<SignView> PlayStart("PlayStartEffect", &SignView::PlayStartEffect);
const Operation<SignView> EndEffect("EndEffectEvent", &SignView::EndEffectEvent);

}  // namespace
