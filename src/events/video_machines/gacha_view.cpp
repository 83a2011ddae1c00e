// The capsule machine (gacha) popup and its home icon. Each rewarded video buys a capsule of attire coins and lights a
// lamp; after three lamps the next prize is doubled.
#include <array>

#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "events/video_machines/gacha_prize.h"
#include "events/video_machines/video_machine.h"
#include "rewards/area_effect.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr int Lamps = 3;

// Indexed by GachaPrize::index; the last entry also serves all higher indexes.
struct {
    int firstBall, lastBall, picture;
    Size size;
} constexpr Looks[] = {{6, 6, 2, {477, 362}}, {4, 5, 3, {362, 355}}, {1, 3, 1, {354, 320}}, {1, 1, 1, {354, 320}}};

Picture BallPicture(bool isDouble, int ball) {
    return "Gacha/gacha_icon" + std::to_string(isDouble ? 2 : 1) + std::to_string(ball);
}

GachaPrize PayCapsule(const Action& countVideo) {
    const GachaPrize prize = Gacha::RandomRewards();
    countVideo();
    return prize;
}

class GachaView final : public VideoMachineView {
public:
    GachaView() : VideoMachineView({"Ani_GaCha_Start", 0.9167}, {"Ani_GaCha_Exit", 0.5833}) {}

    void StartInit() override {
        BaseView::StartInit();
        InitButton("GachaBox/Help",
                   [] { UIMgr::Instance->PopView("HelpGachaView", PopType::Overlay, PopupStyle::None); });
        InitButton("GachaBox/CloseBtn", [this] { OnCloseClicked(); });
        EnumEvent::Register(EventDefine::ANewDay, {this, &GachaView::ResetNormalView});
    }

    void OnEnable() override {
        if (Ads().NeedToClearDoubleGacha) Ads().ClearDoubleGacha();  // the player left without collecting it
        CloseRewardsView();                                          // it may have been closed in mid-animation
        ShowProgress();
        Counter()->UpdateNum();
    }
    void OnShowCompleted() override {
        VideoMachineView::OnShowCompleted();
        ShowGachaAni();
    }
    void OnCloseClicked() override {
        if (!IsFreeze() && _prizeImage->node->IsActive()) {  // the back key, instead of the tap that collects
            CloseRewardsView();
            UpdateCounters(_prize.id);
        }
        BaseView::OnCloseClicked();
    }

private:
    void OnEnter() override { SlideCounter(true); }
    void OnLeave() override { _lighting.End(); }  // its clips would replace the exit clip

    PropID Pay(const Action& countVideo) override {
        _prize = PayCapsule(countVideo);
        return _prize.id;
    }

    Routine Turn() override {
        constexpr double PrizeTime = 6.9167, EndTime = 7.6833;
        SetSelectBallImg();
        if (!_prize.isDouble) {
            _title->Play("Ani_GaCha_TitleBg_Rash");
            _gate->Play("Ani_GaCha_Light_Rash");
        }
        _clips->Play("Ani_GaCha_Push");
        SoundBase::Play("wool_claim");
        co_await Seconds(PrizeTime);
        SoundBase::Play("bonus_life");
        co_await Seconds(EndTime - PrizeTime);
        ChangeViewState(ViewState::Normal);
        co_await Until([this] {
            const Touch* touch = GameInput().First();
            return !IsFreeze() && touch && touch->phase == TouchPhase::Began;
        });
        ChangeViewState(ViewState::Freeze);

        LogHelp::LogDebug(LogLabel::System, "CloseRewardsView!!!");
        CloseRewardsView();
        if (_prize.isDouble) ResetNormalView();
        const Point middle;
        const Ref<Node> icon = Counter()->IconGo();
        co_await AreaEffect::Instance->AttireCoinsEffectPopUI(middle, icon, _prize.num);
        UpdateCounters(_prize.id);  // the wardrobe behind this popup shows its count
        UpdateDoubleTxt();
        if (!_prize.isDouble) _lighting = Run(AddBulbLight(Ads().DoubleGachaNum));
    }

    void SetSelectBallImg() {
        const auto& look = Looks[std::min(size_t(_prize.index), std::size(Looks) - 1)];
        const Picture ball = BallPicture(_prize.isDouble, LookRandom().Between(look.firstBall, look.lastBall + 1));
        _droppedBall->SetPicture(ball);
        _largeBall->SetPicture(ball);
        _prizeImage->node->SetSize(look.size);
        _prizeImage->SetPicture("Gacha/gacha_icon0" + std::to_string(look.picture));
        _prizeNum->SetText("x" + std::to_string(_prize.num));
    }

    void CloseRewardsView() {
        _clips->Sample("Ani_GaCha_Double", 1);  // if interrupted, it leaves the machine tilted
        _clips->Sample("Ani_GaCha_Push");       // its first frame hides the prize
    }

    // --- Progress to the double prize

    Ref<Node> Lamp(int number) const { return _lamps->node->Find("bulb" + std::to_string(number) + "/Light"); }

    void InitBulbLight() {
        for (int i = 1; i <= Lamps; i++) Lamp(i)->SetOn(i <= Ads().DoubleGachaNum);
    }

    void ShowProgress() {
        InitBulbLight();
        UpdateDoubleTxt();
        ShowWhitchBall();
    }

    void ResetNormalView() {
        _lighting.End();
        Ads().ClearDoubleGacha();
        ShowProgress();
        ShowGachaAni();
    }

    void UpdateDoubleTxt() {
        const bool isDouble = Ads().IsGachaDouble();
        _progress->node->SetOn(!isDouble);
        _progress->SetText(std::to_string(Ads().DoubleGachaNum) + "/" + std::to_string(Lamps));
        _doubleHint->SetOn(isDouble);
    }

    void ShowWhitchBall() {
        int ball = 1;
        for (const char* colour : {"Green", "Yellow", "Red", "Blue", "Purple", "Orange"}) {
            const Ref<Node> shown = node->Find("GachaBox/" + std::string(colour) + "Ball");
            shown->Get<Image>()->SetPicture(BallPicture(Ads().IsGachaDouble(), ball++));
        }
    }

    void ShowGachaAni() {
        const std::string variant = Ads().IsGachaDouble() ? "Double" : "Normal";
        _title->Play("Ani_GaCha_TitleBg_" + variant);
        _gate->Play("Ani_GaCha_Light_" + variant);
        if (Ads().IsGachaDouble()) {
            _lamps->Play("Ani_GaCha_Bulb_Normal");
        } else {
            _lamps->Sample("Ani_GaCha_Bulb_Normal");  // at rest
        }
    }

    Routine AddBulbLight(int number) {
        if (number < 1 || number > Lamps) co_return;  // a new day has reset the progress meanwhile
        constexpr double LightTime = 0.2, BallsChange = 1, DoubleTime = 2.6667;
        const Ref<Node> light = Lamp(number);
        light->SetOn(true);
        light->Get<Image>()->SetAlpha(0);
        SoundBase::Play("win_star");
        if (number < Lamps) ShowGachaAni();
        co_await Fade(light->Get<Image>(), 1, LightTime);
        if (number < Lamps) co_return;
        SoundBase::Play("coins_fly");
        _title->Play("Ani_GaCha_TitleBg_Double");
        _gate->Play("Ani_GaCha_Light_Double");
        _lamps->Play("Ani_GaCha_Bulb_Double");
        _clips->Play("Ani_GaCha_Double");
        co_await Seconds(BallsChange);
        ShowWhitchBall();
        co_await Seconds(DoubleTime - BallsChange);
        _lamps->Play("Ani_GaCha_Bulb_Normal");
    }

    Part<Clips> _title{this, "GachaBox/TitleBg"}, _lamps{this, "GachaBox/bulbroot"}, _gate{this, "GachaBox/GaChaBg"};
    Part<Text> _progress{this, "GachaBox/DoubleTxt"};
    Part<Image> _droppedBall{this, "GachaBox/SelectedBall"}, _largeBall{this, "SelectedBall1"};
    Part<Image> _prizeImage{this, "AttireCoins/Img"};
    Part<Text> _prizeNum{this, "AttireCoins/Num"};
    Part<Node> _doubleHint{this, "GachaBox/Text2"};
    GachaPrize _prize;
    RoutineHandle _lighting;
};
const Registered<GachaView> GachaViewClass("GachaView");

class GachaAdsBtn final : public VideoMachineBtn {
public:
    GachaAdsBtn()
        : VideoMachineBtn(FreeVideo::Gacha, TAVideoAdScene::Gacha,
                          [](const Action& countVideo) { return PayCapsule(countVideo).id; }) {}
};
const Registered<GachaAdsBtn> GachaAdsBtnClass("GachaAdsBtn");

class GachaButton final : public VideoMachineIcon {
public:
    GachaButton() : VideoMachineIcon(FreeVideo::Gacha, {"GachaView", PopType::CloseAll, PopupStyle::Custom}) {}

    void OnEnable() override {
        VideoMachineIcon::OnEnable();
        Run(DelayShowIconAni());
    }

private:
    Routine DelayShowIconAni() {
        while (true) {
            _clips->Play("Ani_GachaButton_Standby");
            co_await Seconds(LookRandom().Real(8, 10));
            const Ref<Image> picture = _picture;
            TweenValue(picture, 1, 0, 1.5, [picture](float position) {
                picture->fields.shine = position;
            }).Ease(Ease::Linear);
            co_await Seconds(1);
            _clips->Play("Ani_GachaButton_Idle");
            co_await Seconds(3.7167);
        }
    }

    Part<Clips> _clips{this, ""};
    Part<Image> _picture{this, "GachaRoot/Gacha"};
};
const Registered<GachaButton> GachaButtonClass("GachaButton");

}  // namespace
