// The joker jumped out: the player plays on, the first time for nothing, or loses the pot.
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/magic_hat/magic_hat_item.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_hat_rewards_module.h"
#include "foundation/data_manager.h"
#include "rewards/prop_view.h"
#include "ui/ui_mgr.h"

namespace {

constexpr int RowLength = 4;

MagicHatModule& Event() {
    return DataManager::Get<MagicHatModule>();
}

class JokerPopView final : public BaseView {
public:
    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        for (const char* button : {"PlayBtn", "PlayBtnForFree"}) InitButton(button, [this] { Replay(); });
        InitButton("CloseBtn",
                   [] { UIMgr::Instance->PopView("Magicretain", PopType::HideParent, PopupStyle::Bounce); });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        DressMagicHat(_hat, Event().MagicHatLevel);
        _hat->Get<Clips>()->Play("Ani_MHat_Idle");
        _hat->Find("Hatroot/Eff")->Get<Clips>()->Play("Ani_MHat_Eff_Loop");
        _hat->Find("Hatroot/Joker")->Get<Clips>()->Play("Ani_MHat_Joker_Loop");
        ShowOffer();
        ShowPot();
        DataManager::Runtime().IsOpenJokerView = true;
        DataManager::Runtime().ShopOpenScene = TAPayScene::MagicHat;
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

private:
    void ShowOffer() {
        const int cost = Event().ReturnReplayCost();
        const bool isFree = cost == 0;
        node->Find("PlayBtnForFree")->SetOn(isFree);
        node->Find("PlayBtn")->SetOn(!isFree);
        node->Find("CloseBtn")->SetOn(!isFree);
        node->Find("PlayBtn/GoldNumTxt")->Get<Text>()->SetText(std::to_string(cost));
        const Ref<Node> arrow = node->Find("GuideArrow");
        isFree ? PointAt(arrow) : arrow->SetOn(false);
    }

    void ShowPot() {
        for (const char* list : {"RewardListTF", "RewardListTFDown", "RewardListTFUp"}) {
            for (const Ref<Node>& item : node->Find(list)->Children()) item->Destroy();
        }
        const std::vector<int> pot = DataManager::Get<MagicHatRewardsModule>().ToList();
        const int count = int(pot.size() / 2);
        for (int i = 0; i < count; i++) {
            const char* list = count <= RowLength ? "RewardListTF"
                               : i < RowLength    ? "RewardListTFDown"
                                                  : "RewardListTFUp";
            const Ref<Node> item = Assets::Make("Other/ImagePropGray", node->Find(list));
            PropView::Show(item, PropID(pot[size_t(2 * i)]), pot[size_t(2 * i + 1)])->TurnToGray();
            const Ref<Node> lost = item->Find("LoseImg");
            lost->Get<Image>()->fields.color = {};
            lost->SetOn(true);
        }
    }

    void Replay() {
        if (Event().MagicState != MagicHatState::InJoker) return;
        Style = PopupStyle::None;
        if (!Event().BuyReplay()) {
            UIMgr::Instance->PopShopView();
            return;
        }
        DataManager::Runtime().ShopOpenScene = TAPayScene::MainCoinStore;
        UIMgr::Instance->PopView("MagicView", PopType::CloseAll, PopupStyle::Bounce);
    }

    Part<Node> _hat{this, "MagicHat"};
};

const Registered<JokerPopView> JokerPopViewClass("JokerPopView");

}  // namespace
