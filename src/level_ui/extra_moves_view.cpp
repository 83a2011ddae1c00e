// Popup with three tiers of play-on rewards. The first video has been watched; each further one unlocks the next tier.
#include <array>

#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/analytics/ta_manager.h"
#include "level_ui/play_on_video.h"
#include "services/ads/ads_module.h"
#include "services/ads/watch_ads_btn.h"
#include "ui/popups/base_view.h"

namespace {

constexpr std::array Steps = {"FirstImgroot", "SecImgroot", "ThirdImgroot"};
constexpr std::array Pluses = {"AddImg", "AddImg2"};  // the "+" signs between the steps
constexpr float DimPicture = 0.6f, DimNumber = 0.9f;

int Watched() {
    return Ads().PlayOnAdsNum;
}

class ExtraMovesViews final : public BaseView {
public:
    bool IsAllowBlankClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        for (const char* button : {"PlayOnBtn", "PlayOnBtn1"}) InitButton(button, [this] { PlayOnWithReward(); });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        _isBuySuc = false;
        Step(0)->Find("Img/Rewards/AddMoveNum")->Get<Text>()->SetText("+" + std::to_string(PlayOnBalls(1)));
        const bool isBall = WatchAdsPlayOnHelper::IsMaxEnergy();
        Step(2)->Find("Img/Rewards")->SetOn(isBall);
        Step(2)->Find("Img/Energy")->SetOn(!isBall);
        JudgeShow();
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        LogHelp::LogDebug(LogLabel::System, "OnShowCompleted!!!");
        Run(ShowAnimation());
    }

    void StartShowRewards() {  // after each further video
        JudgeShow();
        Run(ShowAnimation());
    }

private:
    Ref<Node> Step(size_t step) const { return _contain->Find(Steps[step]); }

    static void Light(Ref<Node> step, bool isLit) {
        for (const char* picture : {"Img/Rewards", "Img/Energy", "Img/Energy/Image"}) {
            step->Find(picture)->Get<Image>()->SetAlpha(isLit ? 1 : DimPicture);
        }
        step->Find("Img/Rewards/AddMoveNum")->Get<Text>()->SetAlpha(isLit ? 1 : DimNumber);
    }

    void JudgeShow() {
        const size_t watched = size_t(Watched());
        _tip->SetKey(watched < Steps.size() ? "^watch_next_content" : "^playon_content");
        for (size_t i = 0; i < Steps.size(); i++) {
            const Ref<Node> step = Step(i);
            step->Get<Clips>()->Stop();
            step->SetScale(1);
            step->Find("BgLight")->SetOn(false);
            step->Find("Eff")->SetOn(false);
            step->Find("Img/GetItImg")->SetOn(i + 1 < watched);
            Light(step, watched > 1 && i < watched);
        }
        _contain->Find(Pluses[1])->SetAlpha(watched > 1 ? 1 : 0.5f);
    }

    // Ticks the step just reached, then highlights the next one.
    Routine ShowAnimation() {
        const size_t watched = size_t(Watched());
        if (watched < 1 || watched > Steps.size()) co_return;
        const InputBlock block = Block(Input::Touches);
        co_await Seconds(0.3);
        Light(Step(watched - 1), true);
        Step(watched - 1)->Get<Clips>()->Play("Ani_ExtraMoves_Get");
        if (watched < Steps.size()) {
            co_await Seconds(0.5);
            _contain->Find(Pluses[watched - 1])->Get<Clips>()->Play("AddJump");
            co_await Seconds(0.8);
            const Ref<Node> next = Step(watched);
            next->Find("BgLight")->SetOn(true);
            Light(next, true);
            next->Get<Clips>()->Play("SecImgroot");
        }
    }

    void PlayOnWithReward() {
        if (!std::exchange(_isBuySuc, true)) OnBuySucess(*this);
    }

    Part<Node> _contain{this, "BgMIddle/Contain"};
    Part<Text> _tip{this, "BgMIddle/BuyBubblesTip"};
    bool _isBuySuc = false;
};

class BuyExtraMoveAdsBtn final : public WatchAdsBtn {
public:
    BuyExtraMoveAdsBtn() : WatchAdsBtn(FreeVideo::PlayOn) {}

    void OnWatchCompleted() override {
        const Ref<ExtraMovesViews> view = node->GetAbove<ExtraMovesViews>();
        if (!view->IsOnStack()) {
            AddLateBalls(PlayOnBalls(2) - PlayOnBalls(1));
            return WatchAdsBtn::OnWatchCompleted();
        }
        AdsModule& counters = Ads();
        counters.Count(FreeVideo::PlayOn);
        view->StartShowRewards();
        WatchAdsBtn::OnWatchCompleted();
        TAManager::VideoAdCompleted({Watched() == 2 ? TAVideoAdScene::OutOfMoves_2 : TAVideoAdScene::OutOfMoves_3,
                                     counters.Watched(FreeVideo::FiveMoves)});
    }

protected:
    void EnterStatus(WatchBtnStatus status) override {
        const bool isOver = status == WatchBtnStatus::Cooldown;
        _normal->SetOn(status == WatchBtnStatus::Normal);
        _gray->SetOn(false);
        _loading->SetOn(status == WatchBtnStatus::Loading);
        node->Parent()->Find("PlayOnBtn")->SetOn(!isOver);
        node->Parent()->Find("PlayOnBtn1")->SetOn(isOver);
    }

private:
    Part<Node> _loading{this, "WatchBtn-Loading"};
};

const Registered<ExtraMovesViews> ExtraMovesViewsClass("ExtraMovesViews");
const Registered<BuyExtraMoveAdsBtn> BuyExtraMoveAdsBtnClass("BuyExtraMoveAdsBtn");

}  // namespace
