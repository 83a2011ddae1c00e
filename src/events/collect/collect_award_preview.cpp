// Popup that lists all stages of the collect event, the highest on top.
#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "engine/ui/scroll.h"
#include "events/collect/collect_act_module.h"
#include "events/collect/collect_progress_item.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_view.h"
#include "rewards/rewards_tip.h"
#include "ui/popups/base_view.h"

namespace {

// One row of the stage list.
class CollectPreviewItem final : public Component {
public:
    // Find gives null past the last stage, so the row of the highest stage has no rope.
    void SetItemLevel(int level, int current, const CollectAwardConf& table) {
        _number->SetText(std::to_string(level));
        _rope->SetOn(table.Find(level + 1));
        _rewards = table.ReturnRewards(level);
        if (!_rewards.empty()) PropView::Show(_prop, _rewards[0].id, _rewards[0].count);
        SetPreviewItemState(level, current);
    }
    // With stage 3 current, row 2 is green with a check and no reward image, row 3 is blue with
    // the current marker, and row 4 is blue with a lock. Just the locked rows accept taps, so
    // tooltips are for rewards still ahead.
    void SetPreviewItemState(int level, int current) {
        const bool isReached = level < current, isCurrent = level == current;
        _blue->SetOn(!isReached);
        _green->SetOn(isReached);
        _prop->SetOn(!isReached);
        _lock->SetOn(level > current);
        _check->SetOn(isReached);
        _current->SetOn(isCurrent);
        _button->interactable = level > current;
    }
    const RewardList& Rewards() const { return _rewards; }
    Ref<Button> ClickBtn() const { return _button; }
    Point ShowTipsPos() const { return _prop->WorldPosition(); }

private:
    Part<Text> _number{this, "Root/NumTitle/Num"};
    Part<Node> _rope{this, "Root/NumTitle/VerticalImg"}, _blue{this, "Root/NumTitle/Blue"};
    Part<Node> _green{this, "Root/NumTitle/Green"}, _lock{this, "Root/ItemBg/lockImg"};
    Part<Node> _check{this, "Root/ItemBg/PitchUpImg"}, _current{this, "Root/Current"};
    Part<Button> _button{this, "Root/ItemBg"};
    Part<Node> _prop{this, "Root/ItemBg/ImageProp"};
    RewardList _rewards;
};

class CollectAwardPreview final : public BaseView {
public:
    struct Fields {
        std::string row;
    } fields;

    void StartInit() override {
        BaseView::StartInit();
        InitButton("Image/InfoBtn", [this] {
            SoundBase::Play("alert_show");
            SlideTo("CollectStartView");
        });
        _scroll->onScroll.Add({this, [this](Point) { CullRows(); }});
    }
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        node->Get<CollectProgressItem>()->InitProgress();
        const CollectAwardConf& table = CollectEvent().GetCurCollectConf();
        const int count = int(table.Rows().size()), current = CollectEvent().GetCurCollectLevel();
        // Rows are kept from one opening to the next and created just for the shortfall, so a row
        // gets its click listener once.
        while (int(_items.size()) < count) {
            const Ref<CollectPreviewItem> item =
                Assets::Make(fields.row, _scroll->Content())->Get<CollectPreviewItem>();
            item->ClickBtn()->onClick.Add({this, [this, item] { ShowTip(item); }});
            _items.push_back(item);
        }
        // Of 20 stages, row 0 shows 20 and row 19 shows 1. Rows left over from a longer table are
        // switched off.
        for (int i = 0; i < int(_items.size()); i++) {
            _items[size_t(i)]->node->SetOn(i < count);
            if (i < count) _items[size_t(i)]->SetItemLevel(count - i, current, table);
        }
        const float beyond = std::max(RowHeight() * float(count) - _scroll->node->GetSize().height, 0.f);
        _scroll->Stop();
        _scroll->glides = false;
        // The current stage has index count - current; one less leaves the next stage visible
        // above it. With 20 rows of height 100 and a view of 600, stage 5 gives 14 * 100 = 1400,
        // which is also the limit, so lower stages open at the same place. Stage 20 gives -100,
        // raised to 0.
        _scroll->Content()->SetAt({0, std::clamp(RowHeight() * float(count - current - 1), 0.f, beyond)});
        CullRows();
    }
    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        _scroll->glides = true;
    }

private:
    float RowHeight() const { return _items.empty() ? 0 : _items.front()->node->GetSize().height; }

    // Switches a row's first child, because the row's own switch is used for leftover rows. At
    // offset 1400 with height 100 and a view of 600, the range is 1300 to 2100, and the first row
    // kept is 12, which just touches it.
    void CullRows() {
        const float height = RowHeight(), top = _scroll->Content()->At().y - height;
        const float bottom = top + _scroll->node->GetSize().height + 2 * height;  // a row's rope overlaps the next
        for (size_t i = 0; i < _items.size(); i++) {
            const float rowTop = height * float(i);
            _items[i]->node->Child(0)->SetOn(rowTop + height >= top && rowTop <= bottom);
        }
    }

    // Tooltip with a gift's contents, or a hint for any other reward.
    void ShowTip(Ref<CollectPreviewItem> item) {
        SoundBase::Play("common_bubble");
        const Point at = item->ShowTipsPos();
        // A reward above this height gets its tip below it, a lower one above it. The name suffix
        // is the opposite side: a tip below uses the Up variant.
        const bool isBelow = at.y > -1.38f;
        constexpr float TailGap = 0.75f;  // the tail ends on this row's card, not on the next one
        _tipRoot->SetWorldPosition(at + Point{0, isBelow ? -TailGap : TailGap});
        // The rows share this root, so the tip of an earlier tap has to go first.
        for (const Ref<Node>& old : _tipRoot->Children()) old->Destroy();
        const std::string side = isBelow ? "Up" : "Down";
        if (const RewardList contents = GiftContents(item->Rewards()); !contents.empty()) {
            const std::string key = "RewardTip/RewardsTip" + side;
            RewardsTip::Open(_tipRoot, item->ClickBtn(), contents, key.c_str(), PropTipType::Middle);
            return;
        }
        // A stage without rewards gets the text tip as well.
        const bool isDouble = !item->Rewards().empty() && item->Rewards()[0].id == PropID::DoubleReward;
        Assets::Make((isDouble ? "RewardTip/DoubleRewardTip" : "RewardTip/TextTip") + side, _tipRoot);
        EffectMgr::OpenTip(_tipRoot, item->ClickBtn());
    }

    Part<Scroll> _scroll{this, "Scroll View"};
    Part<Node> _tipRoot{this, "Panel/TipRoot1"};
    std::vector<Ref<CollectPreviewItem>> _items;
};

const Registered<CollectPreviewItem> CollectPreviewItemClass("CollectPreviewItem");
const Registered<CollectAwardPreview> CollectAwardPreviewClass("CollectAwardPreview");

}  // namespace
