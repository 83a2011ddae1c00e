// Gold pass UI: the offer panels, the home button and the popup that pays today's coins.
#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "level_ui/ready_panel.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/prop_view.h"
#include "shop/buy_button.h"
#include "shop/cake_pack_module.h"
#include "shop/gold_pass_module.h"
#include "shop/shop_conf.h"
#include "ui/popups/ui_mgr.h"

namespace {

std::string DaysLeft() {
    return std::to_string(GoldPass().GetGoldPassNum());
}

// Shows the days left, wherever the pass is sold. The out-of-moves popup offers it only when few are left.
class GoldPassOffer final : public ReadyPanel {
public:
    void OnCreate() override { EnumEvent::Register(EventDefine::SplashGoldPassIcon, {this, &GoldPassOffer::Refresh}); }
    void OnEnable() override { Refresh(); }

    bool IsWanted() override {
        constexpr int ManyDays = 7;
        return GoldPassModule::IsForSale() && GoldPass().GetGoldPassNum() <= ManyDays && !CakePack().IsOpenCakePack;
    }
    void Refresh() override {
        Show(_owned, GoldPass().IsClaimedToday());
        if (_waiting) Show(_waiting, GoldPass().CouldToGetEveryCoins());
    }
    void ClearIAPForView() override {
        LogHelp::LogDebug(LogLabel::System, "ClearIAPForView!!!!");
        _buy->CleanIAP();
    }

private:
    static void Show(Ref<Node> days, bool isShown) {
        days->SetOn(isShown);
        if (const Ref<Node> text = days->Find("RemainTxt")) {
            text->Get<Text>()->SetKey("^goldpass_remaining_3", {DaysLeft()});
        }
    }

    Part<Node> _owned{this, "OwnedBg"}, _waiting{this, "ShowRemainTime", Need::Optional};
    Part<BuyButton> _buy{this, "BuyBtn"};
};
const Registered<GoldPassOffer> GoldPassOfferClass("GoldPassOffer");

class GoldPassFacts final : public Component {
public:
    void OnCreate() override {
        Show("Daily", GlobalConf::GetInt(GlobalConfig::GoldPassEveryRewards));
        const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(IAPProductID::GoldPass);
        if (product) {
            for (const auto& [id, count] : product->Rewards) Show(id == PropID::HandfulGold ? "Now" : "Days", count);
        }
    }

private:
    void Show(const std::string& fact, int number) {
        node->Find(fact + "/Num")->Get<Text>()->SetText(std::to_string(number));
    }
};
const Registered<GoldPassFacts> GoldPassFactsClass("GoldPassFacts");

constexpr HomePopup Receive = {.view = "GoldPassReceive", .slides = false};

class GoldPassButton final : public HomeIcon {
public:
    bool IsOpen() override {
        const int level = User().Level;
        return GoldPass().IsDid ||
               (GoldPass().IsPopGoldPass && level >= GlobalConf::GetInt(GlobalConfig::GoldPassOpenLevel));
    }
    void OnPress() override {
        const bool isDue = GoldPass().CouldToGetEveryCoins();
        HomeView::Instance->Open(isDue ? Receive : HomePopup{"GoldPassView", PopType::Normal});
    }
    void OnCreate() override { EnumEvent::Register(EventDefine::SplashGoldPassIcon, {this, &GoldPassButton::Show}); }
    void OnEnable() override {
        Show();
        Run(DrawAttention(_picture, false, [] { return !GoldPass().IsDid || GoldPass().CouldToGetEveryCoins(); }));
    }

private:
    void Show() {
        const bool hasDays = GoldPass().IsHaveGoldPassNum();
        _name->SetOn(!hasDays);
        _days->SetOn(hasDays);
        _daysText->SetKey("^goldpass_remaining_4", {DaysLeft()});
        _badge->SetOn(GoldPass().CouldToGetEveryCoins());
    }

    Part<Image> _picture{this, "Icon"};
    Part<Text> _daysText{this, "ShowTxt/Txt"};
    Part<Node> _name{this, "ShowName"}, _days{this, "ShowTxt"}, _badge{this, "GameObject"};
};
const Registered<GoldPassButton> GoldPassButtonClass("GoldPassButton");

bool IsOfferDue() {
    const int level = User().Level;
    return !GoldPass().IsPopGoldPass && !GoldPass().IsDid &&
           level >= GlobalConf::GetInt(GlobalConfig::GoldPassOpenLevel);
}
void MarkOffered() {
    GoldPass().IsPopGoldPassView();
    JudgeIcon("GoldPassButton");
}
const HomeTask MainTaskGoldPassStart(EMainTaskType::GoldPassPopStart, IsOfferDue, {"GoldPassView"},
                                     {.begin = MarkOffered});
const HomeTask MainTaskGoldPassEveryRewards(
    EMainTaskType::GoldPassRewards, [] { return GoldPass().CouldToGetEveryCoins(); }, Receive);

// Grants today's coins as soon as it opens.
class GoldPassReceiveView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        const int coins = GoldPass().ClaimToday();
        _title->SetKey("^goldpass_remaining_1", {DaysLeft()});
        _coins = PropView::Show(_reward, PropID::HandfulGold, coins, true);
        node->Get<Clips>()->Play("Ani_GoldPass");
        _block = Block(Input::Touches);
        Wait(this, 3).Then(this, &GoldPassReceiveView::AnimationFinishEvent);  // in case the clip is interrupted
    }
    void PlayCoinsSound() { SoundBase::Play("Double-coins"); }
    void AnimationFinishEvent() { _block.Release(); }

    void OnCloseClicked() override {
        if (IsFreeze()) return;
        GotRewardsEffect::Instance->GoldMainShow(_coins->Num(), _reward->WorldPosition()).Then(TakeMainTask());
        BaseView::OnCloseClicked();
    }

private:
    Part<Text> _title{this, "TitleTxt"};
    Part<Node> _reward{this, "ImageProp"};
    Ref<PropView> _coins;
    InputBlock _block;
};
const Registered<GoldPassReceiveView> GoldPassReceiveViewClass("GoldPassReceiveView");
const Operation<GoldPassReceiveView> GoldPassReceiveViewOperations[] = {
    {"PlayCoinsSound", &GoldPassReceiveView::PlayCoinsSound},
    {"AnimationFinishEvent", &GoldPassReceiveView::AnimationFinishEvent}};

}  // namespace
