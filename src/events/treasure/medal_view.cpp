// The garden's medal grows with the medals that rounds bring. The larger it is, the more coins it pays, once: when it
// is whole, or when the garden closes.
#include <algorithm>
#include <cmath>

#include "assets/sound_base.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/treasure/gift_bag_module.h"
#include "foundation/data_manager.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/prop_module.h"
#include "ui/countdown.h"
#include "ui/ui_mgr.h"

namespace {

constexpr double FillTime = 0.5;

GiftBagModule& Event() {
    return DataManager::Get<GiftBagModule>();
}
int Medals() {
    return DataManager::Get<PropModule>().GetPropNum(PropID::Medal);
}
int& NewMedals() {
    return DataManager::Runtime().RunMedal;
}

class MedalView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("Continue", [this] { OnClickContinue(); });
        InitButton("Bg/Close", [this] { OnCloseClicked(); });
        InitButton("Bg/Help", [] { UIMgr::Instance->PopView("HelpTreasure", PopType::Overlay, PopupStyle::None); });
        InitButton("Bg/Progress/NextMedal", [this] {
            _preCoinNum->SetText(std::to_string(Event().MedalGold(Event().MedalAwardLevel + 1)));
            EffectMgr::OpenTip(_preCoins, _nextMedal->node->Get<Button>());
        });
        OnBlackClicked = {this, [this] {
                              OnCloseClicked();
                              return true;
                          }};
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        _medalAni->Play("Ani_Medal_Idle");
        ShowMedal();
        ShowNumber(float(std::max(Medals() - NewMedals(), 0)));
        const bool hasMore = NewMedals() > 0 || Medals() >= Event().MedalNeed();
        ShowState(!Event().IsMedalLevelMax() && hasMore);
        _time->Start(TimeUtil::Now() + Event().TimeLeft(), {this, [this] {
                                                                if (!IsFreeze()) ShowState(false);
                                                            }});
        Run(Shine());
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        Run(CountUp());
    }

    void OnCloseClicked() override {
        if (IsFreeze()) return;
        const bool isUnpaid = Event().IsTreasureTimeEnd() && !Event().IsGetMedalRewards;
        isUnpaid ? OnClickContinue() : BaseView::OnCloseClicked();
    }

    // --- Told by the clips
    void AniEventStart() {
        if (!Event().IsMedalLevelMax()) ShowNumber(0);
        SoundBase::Play("game_stars_fall");
    }
    void AniEvenInMedal() { ShowMedal(); }
    void AniEvenFinished() { _isUpgraded = true; }
    void GetAwardAniEvent() {
        const Ref<GotRewardsEffect> show = GotRewardsEffect::Instance;
        show->MainShowRewards(Event().MedalGold(Event().MedalAwardLevel), {}, show->GetRewardMedalRewardsPos());
        ChangeViewState(ViewState::Normal);
        BaseView::OnCloseClicked();
    }

private:
    // New medals are counted, and pay for as many steps as they can.
    Routine CountUp() {
        const int before = std::max(Medals() - std::exchange(NewMedals(), 0), 0), need = Event().MedalNeed();
        int from = before;
        if (Event().MedalLevelUp()) {
            while (Event().MedalLevelUp()) {
            }
            ChangeViewState(ViewState::Freeze);
            _need = need;
            co_await Vary(this, before, need, FillTime, {this, &MedalView::ShowNumber});
            _need = Event().MedalNeed();
            _isUpgraded = false;
            _medalAni->Play("Ani_Medal_Upgrade");
            co_await Until([this] { return _isUpgraded; });
            ChangeViewState(ViewState::Normal);
            from = 0;
        }
        if (!Event().IsMedalLevelMax() && Medals() != from) {
            co_await Vary(this, from, Medals(), FillTime, {this, &MedalView::ShowNumber});
        }
        ShowState(false);
    }

    void OnClickContinue() {
        const int gold = Event().GetMedalRewards();
        if (gold == 0) return;
        ChangeViewState(ViewState::Freeze);
        _continue->SetOn(false);
        _rewardNum->SetText(std::to_string(gold));
        _medalAni->Play("Ani_MedalJump");
    }

    void ShowMedal() {
        const int step = Event().MedalAwardLevel;
        _need = Event().MedalNeed();
        for (const Ref<Image>& medal : {_medalImg.Get(), _medalAddImg.Get()}) {
            medal->SetPicture("Medal/medal_icon_00" + std::to_string(step));
        }
        if (!Event().IsMedalLevelMax()) _nextMedal->SetPicture("Medal/medal_icon_10" + std::to_string(step + 1));
        _goldText->SetText(std::to_string(Event().MedalGold(step)));
    }
    void ShowNumber(float medals) {
        _progressImg->fields.fill.amount = std::min(medals / float(std::max(_need, 1)), 1.f);
        _progressText->SetText(std::to_string(int(std::floor(medals))) + "/" + std::to_string(_need));
    }
    void ShowState(bool isCounting) {
        const bool isOver = Event().IsTreasureTimeEnd(), isPaid = Event().IsGetMedalRewards;
        const bool isDue = !isCounting && (isOver || Event().IsMedalLevelMax());
        _progress->SetOn(!isDue);
        _continue->SetOn(isDue && !isPaid);
        _received->SetOn(isPaid);
        _time->node->SetOn(!isOver);
    }

    Routine Shine() {
        const Delegate<void(float)> move(this, [this](float at) { _medalImg->fields.shine = at; });
        while (true) {
            co_await Seconds(5);
            co_await Vary(_medalImg.Get(), 0, 1, 1.5, move);
        }
    }

    Part<Image> _medalImg{this, "Medal"}, _medalAddImg{this, "Medal/MedalAdd"};
    Part<Image> _progressImg{this, "Bg/Progress/ProgressIn"}, _nextMedal{this, "Bg/Progress/NextMedal"};
    Part<Text> _progressText{this, "Bg/Progress/Num"}, _goldText{this, "Bg/Award/GoldNum"};
    Part<Text> _preCoinNum{this, "Bg/Progress/NextMedal/PreCoins/GoldNum"}, _rewardNum{this, "Rewards/Num"};
    Part<Node> _progress{this, "Bg/Progress"}, _continue{this, "Continue"}, _received{this, "Received"};
    Part<Node> _preCoins{this, "Bg/Progress/NextMedal/PreCoins"};
    Part<Countdown> _time{this, "Bg/Time"};
    Part<Animator> _medalAni{this, ""};
    int _need = 0;  // of the step that is shown
    bool _isUpgraded = false;
};

const Registered<MedalView> MedalViewClass("MedalView");
const Operation<MedalView> Start("AniEventStart", &MedalView::AniEventStart);
const Operation<MedalView> InMedal("AniEvenInMedal", &MedalView::AniEvenInMedal);
const Operation<MedalView> Finished("AniEvenFinished", &MedalView::AniEvenFinished);
const Operation<MedalView> GetAward("GetAwardAniEvent", &MedalView::GetAwardAniEvent);

}  // namespace
