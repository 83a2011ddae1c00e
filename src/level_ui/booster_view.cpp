/*
 * Draws one booster slot and reacts to taps on it. ChangeStatus works out the status from the
 * level, the guide and the time left, and Show derives the whole look from that status, the
 * selection and the number owned. A tap selects or deselects an owned booster, opens the shop
 * popup if there is none, or explains the lock. GetUseProp gathers the result from all slots of a
 * page.
 */
#include "level_ui/booster_view.h"

#include "assets/dynamic_image.h"
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"
#include "rewards/effect_mgr.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/count_badge.h"

namespace {

const Registered<BoosterView> BoosterViewClass("BoosterView");

// Names the node beside the slots that holds the unlock tip; any other booster falls to the last
// name.
const char* TipOf(PropID booster) {
    switch (booster) {
        case PropID::ThreeBallBooster:
            return "ThreeBallBooster";
        case PropID::FiveMovesBooster:
            return "FiveMovesBooster";
        default:
            return "EnergyBooster";
    }
}

}  // namespace

void BoosterView::OnStart() {
    _button->onClick.Add({this, &BoosterView::OnClicked});
}

void BoosterView::Init(PropID id) {
    _id = id;
    _isSelect = false;
    ChangeStatus();
}

PropID BoosterView::UsedId() const {
    // Running time counts without a selection, and comes before it, so the owned item isn't used
    // up meanwhile.
    if (TimeLeft() > 0) return PropIdHomologous(_id);
    return _isSelect ? _id : PropID::None;
}

int64_t BoosterView::TimeLeft() const {
    return Inventory().GetInfiniteItemTime(PropIdHomologous(_id));
}

BoosterView::BoosterStatus BoosterView::SetStatus() const {
    // The order is a ranking: a lock hides everything else, and a free guide level shows as free
    // even while unlimited time runs.
    if (GlobalConf::IsLock(_id, User().Level)) return BoosterStatus::Lock;
    if (GameDataMgr::IsGuideFree(_id, User().Level)) return BoosterStatus::Free;
    return TimeLeft() > 0 ? BoosterStatus::InfinityTime : BoosterStatus::Normal;
}

void BoosterView::ChangeStatus() {
    const BoosterStatus before = std::exchange(_status, SetStatus());
    // Must keep the order of BoosterStatus, whose values index it.
    constexpr const char* Names[] = {"None", "Normal", "Lock", "Free", "InfinityTime"};
    LogHelp::LogDebug(LogLabel::System, "change {} {}", Names[size_t(before)], Names[size_t(_status)]);
    // A free booster can't be tapped, so it is selected here for UsedId to return it.
    if (_status == BoosterStatus::Free) _isSelect = true;
    Show();
}

void BoosterView::SetSelect(bool isSelect) {
    _isSelect = isSelect;
    Show();
}

void BoosterView::Show() {
    const bool isLocked = _status == BoosterStatus::Lock, isFree = _status == BoosterStatus::Free;
    const bool isEndless = _status == BoosterStatus::InfinityTime;
    const int count = Inventory().GetPropNum(_id);
    const bool isChosen = isFree || isEndless || _isSelect;
    node->Get<DynamicWebpImage>()->SetSprite(isChosen);
    for (const auto& image : {_frame.Get(), _icon.Get()}) {
        image->fields.grey = isLocked ? 1 : 0;
        image->SetAlpha(isLocked ? 0.54f : 1);
    }
    // A locked slot still shows its badge if the player already owns some.
    _badge->SetOn(!isLocked || count > 0);
    _badgeSelect->SetOn(_isSelect && !isFree);
    _badgeInfinity->SetOn(isFree || isEndless);
    // The badge shows one thing for an unselected slot: the empty mark at 0, the number from 1 up.
    _badgeNone->SetOn(!isChosen && count == 0);
    _numText->node->SetOn(!isChosen && count > 0);
    ShowNumber(count);
    _plate->SetOn(isFree || isEndless);
    _name->SetOn(!isFree && !isEndless && !isLocked);
    _lock->SetOn(isLocked);
    _lockLevel->SetKey("^levels", {std::to_string(GlobalConf::GetPropUnlockLv(_id))});
    _free->SetOn(isFree);
    _timeText->node->SetOn(isEndless);
    if (isEndless) {
        // The countdown gets ChangeStatus as a callback, so the slot can leave the unlimited look
        // by itself. Under an hour the text is larger: 3599 seconds gives size 35, 3600 gives 29.
        _time->Start([this] { return TimeLeft(); }, {this, &BoosterView::ChangeStatus},
                     {this, [this](int64_t left) { _timeText->fields.size = left < 3600 ? 35 : 29; }});
    }
    _breatheAni->Stop();
    node->SetScale(1);  // it may have stopped in mid-pulse
    if (isFree) _breatheAni->Play("pulse");
}

void BoosterView::ShowNumber(int count) {
    // Longer numbers get smaller type: 99 is set in 45, 100 in 35, 1000 in 30. The badge is fitted
    // last, when the text is in place.
    _numText->fields.size = count < 100 ? 45 : count < 1000 ? 35 : 30;
    _numText->SetText(std::to_string(count));
    FitBadge(*_badge, *_numText);
}

void BoosterView::OnDisable() {
    // With None a tap does nothing until Init or UpdatePropNum works out the status again.
    _status = BoosterStatus::None;
}

void BoosterView::OnClicked() {
    const Ref<BaseView> popup = node->GetAbove<BaseView>();
    if (popup && popup->IsFreeze()) return;
    if (_status == BoosterStatus::Lock) return ShowUnlockTip();
    // Free and unlimited boosters are in use anyway, so there is nothing to toggle or buy.
    if (_status != BoosterStatus::Normal) return;
    if (Inventory().GetPropNum(_id) > 0) {
        SetSelect(!_isSelect);
    } else {
        // The shop popup reads its booster from here, so this must be set before it opens.
        User().SetSelectBooster(_id);
        // This popup is still the top one at this point; after PopView the style would go to the
        // shop instead.
        UIMgr::Instance->ChangeTopViewStyle(PopupStyle::MoveOutLeft);
        UIMgr::Instance->PopView("BuyBooster", PopType::HideParent, PopupStyle::MoveInRight);
    }
}

void BoosterView::ShowUnlockTip() {
    const Ref<Node> tip = node->Parent()->Find(TipOf(_id));
    // A page without such a tip simply shows nothing.
    if (!tip) return;
    tip->Find("Text")->Get<Text>()->SetKey("^unlock_tip", {std::to_string(GlobalConf::GetPropUnlockLv(_id))});
    EffectMgr::OpenTip(tip, _button);
}

std::vector<PropID> GetUseProp(const Node& page) {
    std::vector<PropID> chosen;
    for (const Ref<BoosterView>& slot : page.GetAllBelow<BoosterView>()) {
        // Only reads the slots; nothing is taken from the inventory here.
        if (const PropID used = slot->UsedId(); used != PropID::None) chosen.push_back(used);
    }
    return chosen;
}
