#include "events/collect/collect_views.h"

#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/ui/scroll.h"
#include "events/collect/collect_act_module.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "home/home_view.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/prop_conf.h"
#include "rewards/prop_view.h"
#include "rewards/rewards_tip.h"
#include "ui/countdown.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

CollectActModule& Event() {
    return DataManager::Get<CollectActModule>();
}

bool IsTomato() {
    return Event().Type == CollectType::Tomato;
}

// The stage under way, at the head of a popup.
class CollectProgressItem final : public Component {
public:
    void InitProgress() {
        const CollectAwardConf& table = Event().GetCurCollectConf();
        const int total = Event().CollectNum, from = table.GetLastTotalCollect(total);
        const CollectBaseConf* stage = table.GetCollectConfByTotalNum(total);
        if (!stage) return;
        const int done = std::min(total - from, stage->CollectNum);
        _number->SetText(std::to_string(done) + "/" + std::to_string(stage->CollectNum));
        _handle->SetOn(done > 0);
        _handle->SetInset({0, 0, FullWidth * (1 - float(done) / float(std::max(stage->CollectNum, 1))), 0});
        _tomato->SetOn(IsTomato());
        _bottle->SetOn(!IsTomato());
        _title->SetKey(IsTomato() ? "^tomato_of_treasure" : "^juice_of_treasure");
        _time->Start(Event().PeriodsEndTime);
        const std::vector<int>& rewards = table.ReturnRewards(stage->Level);
        if (rewards.size() > 1) PropView::Show(_reward, PropID(rewards[0]), rewards[1]);
    }

private:
    static constexpr float FullWidth = 560;
    Part<Text> _number{this, "Progress/Num"}, _title{this, "Image/TitleText"};
    Part<Node> _handle{this, "Progress/Handle"}, _reward{this, "Progress/ImageProp"};
    Part<Node> _tomato{this, "Progress/TomatoImg"}, _bottle{this, "Progress/BottleImg"};
    Part<Countdown> _time{this, "ClockBg"};
};

class CollectStartView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] {
            MainTaskController::ClearTaskQueue();
            MainTaskCallBack();
            Style = PopupStyle::MoveOutLeft;
            HomeView::Instance->OpenLevel(PopType::CloseAll, PopupStyle::MoveInRight);
        });
    }
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        node->Get<CollectProgressItem>()->InitProgress();
        for (const char* each : {"PosterTomato", "TomatoEffect"}) _poster->Find(each)->SetOn(IsTomato());
        for (const char* each : {"PosterBottle", "BottleEffect"}) _poster->Find(each)->SetOn(!IsTomato());
    }
    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        Style = PopupStyle::Bounce;
    }
    void HideEndCallBack() override {
        BaseView::HideEndCallBack();
        MainTaskCallBack();
    }

private:
    Part<Node> _poster{this, "PosterImage"};
};

// A stage in the list of all.
class CollectPreviewItem final : public Component {
public:
    void SetItemLevel(int level, int current, const CollectAwardConf& table) {
        node->Find("Root/NumTitle/Num")->Get<Text>()->SetText(std::to_string(level));
        node->Find("Root/NumTitle/VerticalImg")->SetOn(table.Find(level + 1));
        const bool isReached = level < current, isCurrent = level == current;
        node->Find("Root/NumTitle/Blue")->SetOn(!isReached);
        node->Find("Root/NumTitle/Green")->SetOn(isReached);
        _rewards = table.ReturnRewards(level);
        if (_rewards.size() > 1) PropView::Show(_prop, PropID(_rewards[0]), _rewards[1]);
        _prop->SetOn(!isReached);
        node->Find("Root/ItemBg/lockImg")->SetOn(level > current);
        node->Find("Root/ItemBg/PitchUpImg")->SetOn(isReached);
        node->Find("Root/Current")->SetOn(isCurrent);
        _button->interactable = level > current;
    }
    const std::vector<int>& Rewards() const { return _rewards; }
    Ref<Button> ClickBtn() const { return _button; }
    Ref<Node> Prop() const { return _prop; }

private:
    Part<Button> _button{this, "Root/ItemBg"};
    Part<Node> _prop{this, "Root/ItemBg/ImageProp"};
    std::vector<int> _rewards;
};

// All stages, the highest on top.
class CollectAwardPreview final : public BaseView {
public:
    struct Fields {
        std::string row;
    } fields;

    void StartInit() override {
        BaseView::StartInit();
        InitButton("Image/InfoBtn", [this] {
            SoundBase::Play("alert_show");
            Style = PopupStyle::MoveOutLeft;
            UIMgr::Instance->PopView("CollectStartView", PopType::CloseAll, PopupStyle::MoveInRight);
        });
    }
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        node->Get<CollectProgressItem>()->InitProgress();
        const CollectAwardConf& table = Event().GetCurCollectConf();
        const int count = int(table.Rows().size()), current = Event().GetCurCollectLevel();
        while (int(_items.size()) < count) {
            const Ref<CollectPreviewItem> item =
                Assets::Make(fields.row, _scroll->Content())->Get<CollectPreviewItem>();
            item->ClickBtn()->onClick.Add({this, [this, item] { ShowTip(item); }});
            _items.push_back(item);
        }
        for (int i = 0; i < int(_items.size()); i++) {
            _items[size_t(i)]->node->SetOn(i < count);
            if (i < count) _items[size_t(i)]->SetItemLevel(count - i, current, table);
        }
        _scroll->SetPlace({0.5f, count > 1 ? std::clamp(float(current - 2) / float(count - 4), 0.f, 1.f) : 0});
    }
    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        Style = PopupStyle::Bounce;
    }

private:
    // What is in a gift, or what else there is to say about a reward.
    void ShowTip(Ref<CollectPreviewItem> item) {
        SoundBase::Play("common_bubble");
        const Point at = item->Prop()->WorldPosition();
        const bool isBelow = at.y > -1.38f;
        _tipRoot->SetWorldPosition(at + Point{0, isBelow ? -0.8f : 0.8f});
        for (const Ref<Node>& old : _tipRoot->Children()) old->Destroy();
        const PropBase* prop = ConfigMgr::Get<PropConf>().Find(PropID(item->Rewards().at(0)));
        const std::string side = isBelow ? "Up" : "Down";
        if (prop && prop->PropType == PropType::Gift) {
            RewardsTip::Open(_tipRoot, item->ClickBtn(), prop->Params, ("RewardTip/RewardsTip" + side).c_str());
            return;
        }
        const bool isDouble = prop && prop->Id == PropID::DoubleReward;
        Assets::Make((isDouble ? "RewardTip/DoubleRewardTip" : "RewardTip/TextTip") + side, _tipRoot);
        EffectMgr::OpenTip(_tipRoot, item->ClickBtn());
    }

    Part<Scroll> _scroll{this, "Scroll View"};
    Part<Node> _tipRoot{this, "Panel/TipRoot1"};
    std::vector<Ref<CollectPreviewItem>> _items;
};

class TextTipDownView final : public Component {
public:
    void OnStart() override {
        node->GetBelow<Text>()->SetKey(IsTomato() ? "^treasuremystery.unlock.tomato"
                                                  : "^treasuremystery.unlock.juices");
    }
};

// Before a hard level: by how much it multiplies what the event gathers.
class DoubleRewardTipCtrl final : public Component {
public:
    void OnCreate() override {
        node->Find("Rewards/CollectImg")
            ->Get<Image>()
            ->SetPicture(PropView::SmallPicture(IsTomato() ? PropID::Tomato : PropID::Juice));
    }
};

const Registered<CollectProgressItem> CollectProgressItemClass("CollectProgressItem");
const Registered<CollectStartView> CollectStartViewClass("CollectStartView");
const Registered<CollectPreviewItem> CollectPreviewItemClass("CollectPreviewItem");
const Registered<CollectAwardPreview> CollectAwardPreviewClass("CollectAwardPreview");
const Registered<CollectObjFlyView> CollectObjFlyViewClass("CollectObjFlyView");
const Registered<CollectRewardView> CollectRewardViewClass("CollectRewardView");
const Registered<TextTipDownView> TextTipDownViewClass("TextTipDownView");
const Registered<DoubleRewardTipCtrl> DoubleRewardTipCtrlClass("DoubleRewardTipCtrl");

}  // namespace

// --- Into the bar

Routine CollectObjFlyView::ShowObjFly(Ref<Node> to, int count) {
    const bool isDouble = Event().CacheDouble == 2;
    node->Find("CollectObj/Rewards1")->SetOn(IsTomato());
    node->Find("CollectObj/Rewards2")->SetOn(!IsTomato());
    _num->SetText(std::to_string(isDouble ? count / 2 : count));
    _collectObj->SetScale(0);
    co_await Scale(_collectObj, 1.2f, 0.3);
    node->Find("CollectObj/SparksPopIn3D")->SetOn(true);
    co_await Scale(_collectObj, 0.9f, 0.2);
    co_await Scale(_collectObj, 1, 0.1);
    if (isDouble) {
        co_await Seconds(0.3);
        _num->node->SetOn(false);
        _doubleNum->SetText(std::to_string(count));
        _doubleNum->node->SetOn(true);
        _doubleNum->node->SetScale(1.5f);
        co_await Scale(_doubleNum->node, 1, 0.2).Ease(Ease::OutBack);
    }
    co_await Seconds(0.6);
    node->Find("CollectObj/LightBg")->SetOn(false);
    node->Find("CollectObj/StarSparks")->SetOn(true);
    Fade(_num->node, 0, 0.3);
    Fade(_doubleNum->node, 0, 0.3);
    Scale(_collectObj, 0.35f, 0.5);
    const Point end = to->WorldPosition(), start = _collectObj->WorldPosition();
    co_await MoveWorldCurve(_collectObj, end, start + Point{(end.x - start.x) / 3, (end.y - start.y) * 2 / 3},
                            start + Point{(end.x - start.x) * 2 / 3, end.y - start.y}, 0.5)
        .Ease(Ease::InQuad);
    _collectObj->SetOn(false);
    Run(Close());
}

Routine CollectObjFlyView::Close() {
    co_await NextFrame();
    OnCloseClicked();
}

// --- One reward

void CollectRewardView::ShowReward(Point from, std::vector<int> rewards, Action grant, Action over) {
    constexpr double FlyTime = 0.5;
    constexpr float Large = 1.8f;
    _rewards = std::move(rewards);
    _grant = std::move(grant);
    _over = std::move(over);
    PropView::Show(_reward, PropID(_rewards[0]), _rewards[1], true);
    _reward->SetWorldPosition(from);
    _reward->SetScale(0.4f);
    MoveWorld(_reward, {0, 0}, FlyTime);
    for (const char* each : {"Title", "Tap"}) node->Find(each)->Get<Clips>()->Play("Ani_CollectRewards_Title");
    Scale(_reward, Large, FlyTime).Ease(Ease::OutBack).Then(this, [this] { _isThere = true; });
}

void CollectRewardView::OnCloseClicked() {
    if (!std::exchange(_isThere, false)) return;
    _grant();
    OnDidDismiss.Add({[rewards = _rewards, over = _over] {
        const bool isGold = PropID(rewards[0]) == PropID::Gold;
        GotRewardsEffect::Instance->MainShowRewards(isGold ? rewards[1] : 0, isGold ? std::vector<int>() : rewards,
                                                    over);
    }});
    BaseView::OnCloseClicked();
}
