// Popup that fully charges a colour's skill, for gold or a rewarded video.
#include "board/board_hosts.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/setting_data.h"
#include "foundation/tables/config_mgr.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/freezable_buttons.h"
#include "rewards/pay_gold.h"
#include "services/ads/ads_mgr.h"
#include "services/ads/ads_module.h"
#include "services/ads/watch_ads_btn.h"
#include "shooting/ball_skill_ctrl.h"
#include "tutorial/guide_game_data.h"
#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"

namespace {

struct SkillLook {
    SkillType skill;
    const char *name, *picture;
};
constexpr SkillLook SkillLooks[] = {{SkillType::ThreeCircle, "^skill_tnt", "Game/illustrate_bg_001"},
                                    {SkillType::OneCol, "^skill_windmill", "Game/illustrate_bg_002"},
                                    {SkillType::OneRow, "^skill_soda", "Game/illustrate_bg_003"},
                                    {SkillType::ThreeArea, "^skill_top", "Game/illustrate_bg_004"}};

bool IsFreeByGuide() {
    const GuideGameData* guide = GuideGameData::Current();
    const GuideItemDefine* step = guide ? guide->GetCurGuideInfo() : nullptr;
    return step && step->GuideAim == GuideAimType::AddSkill;
}

int GetBuySkillPowerCost() {
    if (IsFreeByGuide()) return 0;
    constexpr int OldCost = 200;
    if (Setting().KeepsFirstPrices()) return OldCost;
    return ConfigMgr::GetBuyPowerCost(GameDataMgr::Instance().BuySkillPowerNum);
}

class BuySkillView final : public BaseView {
public:
    bool isADWatching = false;
    bool IsAllowBlankClick() const override { return !isADWatching; }

    void StartInit() override {
        BaseView::StartInit();
        for (const char* button : {"BuyBtn", "AdsRoot/BuyBtn2"}) InitButton(button, [this] { OnBuyClicked(); });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        Runtime().ShopOpenScene = TAPayScene::BuySkillEnergy;
        ShowGoldBar();
        const SkillType skill = BallSkillCtrl::Buying ? BallSkillCtrl::Buying->Skill() : SkillType::ThreeCircle;
        const SkillLook& look = *std::ranges::find(SkillLooks, skill, &SkillLook::skill);
        _name->SetKey(look.name);
        _describe->SetKey(std::string(look.name) + "_info");
        _picture->SetPicture(look.picture);
        const int cost = GetBuySkillPowerCost();
        _free->SetOn(cost == 0);
        _coin->SetOn(cost > 0);
        _cost->node->SetOn(cost > 0);
        _cost->SetText(std::to_string(cost));
        _cost2->SetText(std::to_string(cost));
        const GameDataMgr& attempt = GameDataMgr::Instance();
        const bool hasVideo = !Host().IsHaveGuide() && AdsMgr::Instance().IsVideoReady() && !attempt.UseAdSkillPower &&
                              attempt.BuySkillPowerNum == 0 && Ads().HasLeft(FreeVideo::Skill);
        _adsRoot->SetOn(hasVideo);
        _buyBtn->SetOn(!hasVideo);
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        Style = PopupStyle::Bounce;
    }
    void ShowPopupStyle(bool isHide) override {
        TopBars::MoveIn(PopMask, BarKind::Gold);
        BaseView::ShowPopupStyle(isHide);
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        if (Style != PopupStyle::None) TopBars::MoveOut(PopMask, BarKind::Gold);
        BaseView::HidePopupStyle(std::move(callBack));
    }

    void OnAddPowerCompleted(Ref<BallSkillCtrl> skill) {
        GameBase& board = GameTypeMgr::Instance().GameModel();
        if (skill && !board.IsEnergyFull(skill->GetColorType())) {
            board.EnergyToFill(skill->GetColorType());
            skill->ShowAddPowerAni();
        }
        if (!node->IsActive()) return UIMgr::Instance->CloseView(*this);  // a late reward found it covered by the shop
        InvokeCloseEvent();
    }
    void FreezeOperation() override { EnableButtons(false); }
    void RecoverOperation() override { EnableButtons(true); }

private:
    void EnableButtons(bool enable) {
        EnableButtonsUnlessGuided(*node, {"BuyBtn", "AdsRoot/BuyBtn2", "AdsRoot/WatchAD/WatchBtn"}, enable);
    }

    void OnBuyClicked() {
        const Ref<BallSkillCtrl> skill = BallSkillCtrl::Buying;
        if (!skill || GameTypeMgr::Instance().GameModel().IsEnergyFull(skill->GetColorType())) return;
        const int cost = GetBuySkillPowerCost();
        if (!PayGoldOrOpenShop(*this, cost)) return;
        if (cost > 0) {
            GameDataMgr& attempt = GameDataMgr::Instance();
            attempt.AddBuySkillPowerNum();
            attempt.Report.AddGameUsedCoins(cost);
            TAManager::CoinsChanged({TACoinConsume::BuySkillEnergy, cost});
        }
        OnAddPowerCompleted(skill);
    }

    Part<Text> _name{this, "Title/SkillName"}, _describe{this, "Describe/Content"}, _cost{this, "BuyBtn/Num"};
    Part<Image> _picture{this, "SkillImage"};
    Part<Text> _cost2{this, "AdsRoot/BuyBtn2/Num"};
    Part<Node> _adsRoot{this, "AdsRoot"}, _buyBtn{this, "BuyBtn"};
    Part<Node> _free{this, "BuyBtn/Free"}, _coin{this, "BuyBtn/Icon"};
};

class BuySkillPowerAdsBtn final : public WatchAdsBtn {
public:
    BuySkillPowerAdsBtn() : WatchAdsBtn(FreeVideo::Skill) {}

    void OnWatchCompleted() override {
        GameDataMgr::Instance().UseFreeSkillPower();
        CountVideo(TAVideoAdScene::FreeSkillPower);
        WatchAdsBtn::OnWatchCompleted();
        View()->isADWatching = false;
        View()->OnAddPowerCompleted(_skill);
    }
    void OnWatchCancel() override {
        View()->isADWatching = false;
        WatchAdsBtn::OnWatchCancel();
    }
    void OnWatchFail() override {
        View()->isADWatching = false;
        WatchAdsBtn::OnWatchFail();
    }

private:
    Ref<BuySkillView> View() const { return node->GetAbove<BuySkillView>(); }
    void OnWatchClicked() override {
        if (IsBlocked(Input::Buttons)) return;
        View()->isADWatching = true;
        _skill = BallSkillCtrl::Buying;
        WatchAdsBtn::OnWatchClicked();
    }

    Ref<BallSkillCtrl> _skill;  // the popup may offer another one by the time the reward arrives
};

const Registered<BuySkillView> BuySkillViewClass("BuySkillView");
const Registered<BuySkillPowerAdsBtn> BuySkillPowerAdsBtnClass("BuySkillPowerAdsBtn");

}  // namespace
