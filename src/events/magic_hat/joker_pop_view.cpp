// Popup after the player picks the joker: continue for gold or for free, or quit and lose the pot.
#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_hat_view.h"
#include "events/magic_hat/magic_popups.h"
#include "foundation/saves/runtime_data.h"
#include "home/pages/home_view.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/prop_view.h"
#include "ui/popups/ui_mgr.h"

namespace {

Routine OnPopJokerView() {
    co_await Until([] { return !AreRewardsFlying(); });
    if (IsJokerWaiting() && !UIMgr::Instance->HasPopView()) HomeView::Instance->Open({"Magicclown"});
}

class JokerPopView final : public BaseView {
public:
    void SetMagicHatView(Ref<MagicHatView> view) { _magicHatView = view; }
    void PlayPopJokerAni() { Run(ShowPopJokerAni()); }

    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] { BuyReplay(); });
        InitButton("PlayBtnForFree", [this] { FreeReplay(); });
        InitButton("CloseBtn", [this] { ShowMagicRetain(); });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        _itemAni->node->SetOn(true);
        SetHatPictures(_itemAni->node);
        ShowOffer();
        ShowPot();
        _itemAni->Play("Ani_MHat_Idle");
        _effAni->Play("Ani_MHat_Eff_Loop");
        _jokerAni->Play("Ani_MHat_Joker_Loop");
        Runtime().SetIsOpenJokerView();
        Runtime().ShopOpenScene = TAPayScene::MagicHat;
        if (HomeView::Instance) HomeView::Instance->OnMoveInCompleted.AddOnce({this, &JokerPopView::OnBackAtHome});
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        ShowGoldBar();
        TopBars::MoveIn(PopMask, BarKind::Gold);
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        TopBars::MoveOut(PopMask, BarKind::Gold);
        BaseView::HidePopupStyle(std::move(callBack));
    }
    void OnDestroy() override { Runtime().ClearIsOpenJokerView(); }

private:
    void OnBackAtHome() {
        if (IsJokerWaiting()) HomeView::Instance->Run(OnPopJokerView());
    }

    void ShowOffer() {
        const bool isFree = MagicHats().HasFreeReplay();
        _freeBtn->SetOn(isFree);
        _buyBtn->SetOn(!isFree);
        _closeBtn->SetOn(!isFree);
        _price->SetText(std::to_string(MagicHats().ReturnReplayCost()));
        _guideArrow->SetOn(isFree);
        if (isFree) NudgeArrow(_guideArrow);
    }

    void ShowPot() {
        constexpr size_t RowLength = 4;
        for (const Ref<Node> list : {_list.Get(), _listDown.Get(), _listUp.Get()}) {
            for (const Ref<Node>& item : list->Children()) item->Destroy();
        }
        MagicHats().RewardsDicToArray();
        const RewardList pot = MagicHats().Pot();
        if (pot.empty()) LogHelp::LogDebug(LogLabel::MagicHat, "Rewards IS NUll");
        const size_t count = pot.size();
        for (size_t i = 0; i < count; i++) {
            const auto [id, num] = pot[i];
            LogHelp::LogDebug(LogLabel::MagicHat, "JokerView: PropId:{}, Num:{}", int(id), num);
            const Part<Node>& list = count <= RowLength ? _list : i < RowLength ? _listDown : _listUp;
            const Ref<Node> item = Assets::Make("Other/ImagePropGray", list);
            PropView::Show(item, id, num)->TurnToGray();
            const Ref<Node> lost = item->Find("LoseImg");
            lost->Get<Image>()->fields.color = {};
            lost->Get<Image>()->fields.grey = 0;
            lost->SetOn(true);
        }
    }

    static bool IsWaiting() { return MagicHats().MagicState == MagicHatState::InJoker; }

    void FreeReplay() {
        if (!IsWaiting()) return;
        MagicHats().FreeReplay();
        ReturnToHats();
    }

    void BuyReplay() {
        if (!IsWaiting()) return;
        Style = PopupStyle::None;
        if (MagicHats().BuyReplay()) return ReturnToHats();
        UIMgr::Instance->PopShopView();
    }

    void ReturnToHats() {
        _itemAni->node->SetOn(false);
        Runtime().ShopOpenScene = TAPayScene::MainCoinStore;
        if (_magicHatView) _magicHatView->SetIsBuyJoker();
        UIMgr::Instance->PopView("MagicView", PopType::CloseAll, PopupStyle::Bounce);
    }

    void ShowMagicRetain() {
        if (PopMagicRetain(PopType::HideParent, _magicHatView)) _itemAni->node->SetOn(false);
    }

    Routine ShowPopJokerAni() {
        _itemAni->Play("Ani_MHat_Reward_OnlyJoker");
        co_await Seconds(0.33);
        for (const Ref<Node> inside : {_jokerAni->node, _effAni->node}) inside->SetOn(true);
        _jokerAni->Play("Ani_MHat_Joker_Popup");
        _effAni->Play("Ani_MHat_Eff_Start");
        SoundBase::Play("hattreasures_clown");
    }

    Part<Clips> _itemAni{this, "MagicHat"}, _effAni{this, "MagicHat/Hatroot/Eff"},
        _jokerAni{this, "MagicHat/Hatroot/Joker"};
    Part<Node> _buyBtn{this, "PlayBtn"}, _freeBtn{this, "PlayBtnForFree"}, _closeBtn{this, "CloseBtn"};
    Part<Node> _list{this, "RewardListTF"}, _listDown{this, "RewardListTFDown"}, _listUp{this, "RewardListTFUp"};
    Part<Node> _guideArrow{this, "GuideArrow"};
    Part<Text> _price{this, "PlayBtn/GoldNumTxt"};
    Ref<MagicHatView> _magicHatView;
};
const Registered<JokerPopView> JokerPopViewClass("JokerPopView");
const Operation<JokerPopView> PopJoker("ShowPopJokerAni", &JokerPopView::PlayPopJokerAni);

}  // namespace

bool IsJokerWaiting() {
    return MagicHats().MagicState == MagicHatState::InJoker && Runtime().ReturnIsOpenJokerView();
}

void PopMagicClown(Ref<MagicHatView> screen) {
    const auto popup = UIMgr::Instance->Open<JokerPopView>("Magicclown", PopType::None);
    if (popup) popup->SetMagicHatView(screen);
}
