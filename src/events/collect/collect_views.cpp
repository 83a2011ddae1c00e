/*
 * Draws the collect event's popups and carries a level's yield and a stage's reward between popup
 * and home page. The start popup and the stage list share a header widget, which they refill when
 * they are enabled and which follows the clock by itself. CollectObjFlyView borrows the bar from
 * the home page, flies the items into it and gives it back before it closes. CollectRewardView
 * flies a reward in, waits for a tap and sends it on. Texts and pictures follow the event's
 * current type.
 */
#include "events/collect/collect_views.h"

#include "assets/sound_base.h"
#include "core/log_help.h"
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "engine/ui/scroll.h"
#include "events/collect/collect_act_module.h"
#include "events/collect/collect_progress.h"
#include "home/pages/home_view.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_view.h"
#include "rewards/reward_jump.h"
#include "rewards/rewards_tip.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

bool IsTomato() {
    return CollectActModule::Get().Type == CollectType::Tomato;
}

// The stage under way, at the head of a popup.
class CollectProgressItem final : public Component {
public:
    void InitProgress() {
        const CollectAwardConf& table = CollectActModule::Get().GetCurCollectConf();
        const int total = CollectActModule::Get().CollectNum, from = table.GetLastTotalCollect(total);
        const CollectBaseConf* stage = table.GetCollectConfByTotalNum(total);
        // Without a stage for this total the widget keeps what it showed before.
        if (!stage) return;
        // The total counts from the period's start, so what the earlier stages took is subtracted.
        // With a total of 37, a start of 30 and a stage of 20 this gives 7/20, and the bar is
        // trimmed by 560 * 0.65 = 364.
        const int done = std::min(total - from, stage->CollectNum);
        _number->SetText(std::to_string(done) + "/" + std::to_string(stage->CollectNum));
        _handle->SetOn(done > 0);
        _handle->SetInset({0, 0, FullWidth * (1 - float(done) / float(std::max(stage->CollectNum, 1))), 0});
        _tomato->SetOn(IsTomato());
        _bottle->SetOn(!IsTomato());
        _title->SetKey(IsTomato() ? "^tomato_of_treasure" : "^juice_of_treasure");
        ShowStageReward(_reward, table.ReturnRewards(stage->Level));
    }
    void OnEnable() override {
        // Called once directly, so the time is right before the clock's first tick.
        OnClolkUpdate();
        SecClock::AddListener({this, &CollectProgressItem::OnClolkUpdate});
    }
    void OnDisable() override { SecClock::RemoveListener({this, &CollectProgressItem::OnClolkUpdate}); }

private:
    void OnClolkUpdate() {
        const int64_t end = CollectActModule::Get().PeriodsEndTime, now = TimeUtil::Now();
        ShowCountdown(_time, end > now ? end - now : 0);
        if (end > now) return;
        // Comes after ShowCountdown so that this text is the last one written. Until the end is
        // reached, the label is left to ShowCountdown.
        _timeTxt->node->SetOn(true);
        _timeTxt->SetText("Finished");
    }

    static constexpr float FullWidth = 560;
    Part<Text> _number{this, "Progress/Num"}, _title{this, "Image/TitleText"}, _timeTxt{this, "ClockBg/timeTxt"};
    Part<Node> _handle{this, "Progress/Handle"}, _reward{this, "Progress/ImageProp"}, _time{this, "ClockBg"};
    Part<Node> _tomato{this, "Progress/TomatoImg"}, _bottle{this, "Progress/BottleImg"};
};

class CollectStartView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] {
            MainTaskController::ClearTaskQueue();
            MainTaskCallBack();
            SoundBase::Play("alert_show");
            // The style is set before the level opens, because CloseAll closes this popup too: it
            // leaves to the left while the next one enters from the right.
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
    // The popup may have come in with MoveInRight from the stage list. Resetting the style here
    // lets an ordinary close bounce.
    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        Style = PopupStyle::Bounce;
    }
    void OnCloseClicked() override {
        if (IsFreeze()) return;
        for (const char* each : {"TomatoEffect", "BottleEffect"}) _poster->Find(each)->SetOn(false);
        BaseView::OnCloseClicked();
    }

private:
    Part<Node> _poster{this, "PosterImage"};
};

// A stage in the list of all.
class CollectPreviewItem final : public Component {
public:
    void SetItemLevel(int level, int current, const CollectAwardConf& table) {
        node->Find("Root/NumTitle/Num")->Get<Text>()->SetText(std::to_string(level));
        // The highest stage has no successor, so its row goes without this picture.
        node->Find("Root/NumTitle/VerticalImg")->SetOn(table.Find(level + 1));
        _rewards = table.ReturnRewards(level);
        if (!_rewards.empty()) PropView::Show(_prop, _rewards[0].id, _rewards[0].count);
        SetPreviewItemState(level, current);
    }
    // With current at 4, stage 3 turns green and loses its prop picture, stage 4 is blue and
    // marked as current, and stage 5 is blue with a lock. Only stages still ahead can be tapped
    // for a tip.
    void SetPreviewItemState(int level, int current) {
        const bool isReached = level < current, isCurrent = level == current;
        node->Find("Root/NumTitle/Blue")->SetOn(!isReached);
        node->Find("Root/NumTitle/Green")->SetOn(isReached);
        _prop->SetOn(!isReached);
        node->Find("Root/ItemBg/lockImg")->SetOn(level > current);
        node->Find("Root/ItemBg/PitchUpImg")->SetOn(isReached);
        node->Find("Root/Current")->SetOn(isCurrent);
        _button->interactable = level > current;
    }
    const RewardList& Rewards() const { return _rewards; }
    Ref<Button> ClickBtn() const { return _button; }
    Point ShowTipsPos() const { return _prop->WorldPosition(); }

private:
    Part<Button> _button{this, "Root/ItemBg"};
    Part<Node> _prop{this, "Root/ItemBg/ImageProp"};
    RewardList _rewards;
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
        _scroll->onScroll.Add({this, [this](Point) { CullRows(); }});
    }
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        node->Get<CollectProgressItem>()->InitProgress();
        const CollectAwardConf& table = CollectActModule::Get().GetCurCollectConf();
        const int count = int(table.Rows().size()), current = CollectActModule::Get().GetCurCollectLevel();
        // Rows are kept and reused. Missing ones are added here, and the loop below switches off
        // those beyond the current table's count.
        while (int(_items.size()) < count) {
            const Ref<CollectPreviewItem> item =
                Assets::Make(fields.row, _scroll->Content())->Get<CollectPreviewItem>();
            // The handler holds the row and not its level, so a reused row shows the rewards it
            // was last given.
            item->ClickBtn()->onClick.Add({this, [this, item] { ShowTip(item); }});
            _items.push_back(item);
        }
        for (int i = 0; i < int(_items.size()); i++) {
            _items[size_t(i)]->node->SetOn(i < count);
            // Row 0 gets the highest level: of 10 stages, row 0 shows 10 and row 9 shows 1.
            if (i < count) _items[size_t(i)]->SetItemLevel(count - i, current, table);
        }
        // How far the content can scroll. It is computed after the rows exist, since RowHeight
        // measures the first of them and gives 0 without one.
        const float beyond = std::max(RowHeight() * float(count) - _scroll->node->GetSize().height, 0.f);
        _scroll->Stop();
        _scroll->glides = false;
        // Leaves one row above the current stage. With 10 rows of 200, a view of 900 and stage 4
        // current, the offset is 200 * 5 = 1000, so stage 5 is at the top and stage 4 below it.
        // Stage 1 would give 1600 and is held to 1100; stage 10 would give -200 and is held to 0.
        _scroll->Content()->SetAt({0, std::clamp(RowHeight() * float(count - current - 1), 0.f, beyond)});
        CullRows();
    }
    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        Style = PopupStyle::Bounce;
        _scroll->glides = true;
    }

private:
    float RowHeight() const { return _items.empty() ? 0 : _items.front()->node->GetSize().height; }

    // Switches off the contents of rows well outside the view. The row node itself stays as it is,
    // since its own switch marks the rows that the table does not need.
    void CullRows() {
        const float height = RowHeight(), top = _scroll->Content()->At().y - height;
        // The window reaches one row beyond the view at both ends. With rows of 200, a view of 900
        // and an offset of 1000 it runs from 800 to 2100, which keeps rows 3 to 10 on.
        const float bottom = top + _scroll->node->GetSize().height + 2 * height;  // a row's rope reaches into the next
        for (size_t i = 0; i < _items.size(); i++) {
            const float rowTop = height * float(i);
            _items[i]->node->Child(0)->SetOn(rowTop + height >= top && rowTop <= bottom);
        }
    }

    // What is in a gift, or what else there is to say about a reward.
    void ShowTip(Ref<CollectPreviewItem> item) {
        SoundBase::Play("common_bubble");
        const Point at = item->ShowTipsPos();
        // A tip goes below its reward unless the reward is low on the screen. At y = 0 the root
        // moves to -1.5 and the Up variant is used; at y = -2 it moves to -0.5 with the Down
        // variant.
        const bool isBelow = at.y > -1.38f;
        _tipRoot->SetWorldPosition(at + Point{0, isBelow ? -1.5f : 1.5f});
        for (const Ref<Node>& old : _tipRoot->Children()) old->Destroy();
        const std::string side = isBelow ? "Up" : "Down";
        // A reward with contents gets a tip that lists them; the others get a text, with one of
        // its own for the double reward.
        if (const RewardList contents = GiftContents(item->Rewards()); !contents.empty()) {
            const std::string key = "RewardTip/RewardsTip" + side;
            RewardsTip::Open(_tipRoot, item->ClickBtn(), contents, key.c_str(), PropTipType::Middle);
            return;
        }
        const bool isDouble = !item->Rewards().empty() && item->Rewards()[0].id == PropID::DoubleReward;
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
        node->GetBelow<Text>()->SetKey(IsTomato() ? "^treasurechallenge.unlock.tomato"
                                                  : "^treasurechallenge.unlock.juices");
    }
};

const Registered<CollectProgressItem> CollectProgressItemClass("CollectProgressItem");
const Registered<CollectStartView> CollectStartViewClass("CollectStartView");
const Registered<CollectPreviewItem> CollectPreviewItemClass("CollectPreviewItem");
const Registered<CollectAwardPreview> CollectAwardPreviewClass("CollectAwardPreview");
const Registered<CollectObjFlyView> CollectObjFlyViewClass("CollectObjFlyView");
const Registered<CollectRewardView> CollectRewardViewClass("CollectRewardView");
const Registered<TextTipDownView> TextTipDownViewClass("TextTipDownView");

}  // namespace

// --- Into the bar

void CollectObjFlyView::MoveCollectProToPopUI(Ref<Node> bar) {
    // Parent and index must be noted before SetParent changes them, as ResetCollectProgress needs
    // both to put the bar back.
    _bar = bar;
    _barParent = bar->Parent();
    _barPlace = bar->SiblingIndex();
    bar->SetParent(_topNode, Keep::World);
}

void CollectObjFlyView::ShowObjFly(Ref<Node> bar, Point target, int num, Action callBack) {
    MoveCollectProToPopUI(bar);
    // `num` already includes the doubling. For 20 the label first shows 10, and ShowDoubling
    // replaces it with 20.
    const bool isDouble = CollectActModule::Get().CacheDouble == 2;
    _tomato->SetOn(IsTomato());
    _bottle->SetOn(!IsTomato());
    _num->SetText(std::to_string(isDouble ? num / 2 : num));
    if (isDouble) Run(ShowDoubling(num));

    const Ref<Node> group = _collectObj;
    // A doubled yield waits half a second longer before it flies, which gives the seal time to
    // land on the number.
    const double flight = isDouble ? 1.7 : 1.2;
    // The curve climbs first and then levels out: for a target of (3, 6) the control points are
    // (1, 4) and (2, 6).
    const Point control1 = {target.x / 3, target.y * 2 / 3}, control2 = {target.x * 2 / 3, target.y};
    group->SetScale(0);
    Sequence(this)
        .Insert(0, Scale(group, 1.2f, 0.3))
        .InsertCall(0.3, this, [this] { _popSparks->SetOn(true); })
        .Insert(0.3, Scale(group, 0.9f, 0.2))
        .Insert(0.5, Scale(group, 1, 0.1))
        .Insert(flight - 0.1, Fade(_num->node, 0, 0.5))
        .InsertCall(flight, this, [this, isDouble] { Dim(isDouble); })
        .Insert(flight, MoveWorldCurve(group, target, control1, control2, 0.5).Ease(Ease::OutFlash))
        .Insert(flight + 0.2, Fade(_doubleNum->node, 0, 0.3))
        .Insert(flight + 0.2, Scale(group, 0.35f, 0.3))
        .InsertCall(flight + 0.5, this, [this, callBack] {
            // Runs as the curve ends, at 1.7 seconds, or 2.2 when doubled. The mask's fade started
            // half a second earlier and takes 0.25, so the bar is normally back in its place when
            // callBack runs.
            EffectMgr::Instance->CreateSparks("Other/GetSparks_Large.prefab", _collectObj->WorldPosition());
            for (const Ref<Node> part : {_tomato.Get(), _bottle.Get()}) part->SetOn(false);
            callBack();
            Run(Close());
        });
}

Routine CollectObjFlyView::ShowDoubling(int num) {
    const Ref<RewardJump> seal = Assets::Make("Other/BigDoubleReward", node)->Get<RewardJump>();
    const Point start = _num->node->WorldPosition() + Point{2, 0};
    // The labels are swapped after the jump has ended, so the doubled number does not show before
    // the seal arrives.
    co_await seal->PlayJumpAni(start, _doubleNum->node);
    _num->node->SetOn(false);
    _doubleNum->SetText(std::to_string(num));
    _doubleNum->node->SetOn(true);
}

void CollectObjFlyView::Dim(bool isDouble) {
    if (!isDouble) _popSparks->SetOn(false);
    _moveStar->SetOn(true);
    _lightBg->SetOn(false);
    // The bar has to stay in front of the mask until that has faded; only then does it go home.
    FadeMask(0, 0.25).Then(this, &CollectObjFlyView::ResetCollectProgress);
}

void CollectObjFlyView::ResetCollectProgress() {
    // Runs after the fade and again from OnBeforeRecycle, which covers a popup that goes away
    // early. The exchange makes the second call do nothing.
    const Ref<Node> bar = std::exchange(_bar, nullptr);
    if (!bar || !_barParent) return;
    // The parent comes first, because the index counts among that parent's children.
    bar->SetParent(_barParent, Keep::World);
    bar->SetSiblingIndex(_barPlace);
}

Routine CollectObjFlyView::Close() {
    co_await Seconds(0.5);
    // OnShowCompleted is overridden to do nothing, so the popup is still frozen here and has to be
    // set to Normal before it can close.
    ChangeViewState(ViewState::Normal);
    Style = PopupStyle::None;
    OnCloseClicked();
}

// --- One reward

void CollectRewardView::SetPropImg(const RewardList& rewards, Action taken, Action landed) {
    // The list must hold at least one reward; further ones are not shown.
    _propId = rewards[0].id;
    _propNum = rewards[0].count;
    _taken = std::move(taken);
    _landed = std::move(landed);
}

void CollectRewardView::ShowReward(Point start) {
    LogHelp::LogDebug(LogLabel::Collect, "ShowReward!!!");
    _propShow = EffectMgr::MakeBigProp(node, _propId, _propNum);
    _propShow->GetBelow<PropView>()->DisableNumAnimation();
    _propShow->SetWorldPosition(start);
    _propShow->SetScale(0.4f);
    // Taps count from the moment the reward arrives. Until then IsInShow is true and
    // IsAllowBlankClick false.
    EffectMgr::FlyOutTo(_propShow, start, {0, 0}).Then(this, [this] { _isBlankClick = true; });
    Wait(this, 0.5).Then(this, [this] {
        for (const Ref<Node> text : {_title.Get(), _tap.Get()}) {
            text->SetOn(true);
            text->Get<Clips>()->Play("Ani_CollectRewards_Title");
        }
    });
}

void CollectRewardView::OnCloseClicked() {
    // The freeze check comes first, so a tap on a frozen popup leaves the flag set for a later
    // one.
    if (IsFreeze() || !std::exchange(_isBlankClick, false)) return;
    _taken();
    // The flight starts before the popup closes, and _landed is moved out of the member, so this
    // view no longer holds it.
    EffectMgr::Instance->BigPropFlyToTarget(_propShow, _propId, _propNum).Then(std::exchange(_landed, {}));
    BaseView::OnCloseClicked();
}
