// MagicHatView: the animation sequences that move the four hats on and off the screen.
#include <algorithm>

#include "assets/sound_base.h"
#include "core/log_help.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_hat_view.h"
#include "rewards/effect_mgr.h"

namespace {

constexpr Point InitPos[] = {{-340, -25}, {-170, -250}, {170, -250}, {340, -25}};
constexpr Point MoveOutPos[] = {{-920, -25}, {-750, -250}, {750, -250}, {920, -25}};
constexpr Point ReplayStartPos[] = {{-1450, -185}, {-1075, -185}, {-700, -185}};
constexpr Point ReplayPos[] = {{-375, -185}, {0, -185}, {375, -185}};

bool IsInner(size_t hat) {
    return hat == 1 || hat == 2;
}

// MoveOutPos is outside a screen 1080 wide.
Point PlaceOutside(size_t hat, float screenWidth) {
    const float further = std::max(screenWidth - 1080, 0.0f) / 2;
    return MoveOutPos[hat] + Point{hat < 2 ? -further : further, 0};
}

void Place(MagicHatItem& hat, Point position) {
    RestoreNode(hat.node);
    hat.node->SetPosition(position);
}

}  // namespace

std::vector<Ref<MagicHatItem>> MagicHatView::OtherHats() const {
    std::vector<Ref<MagicHatItem>> others;
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (!hat->IsJoker && others.size() < std::size(ReplayPos)) others.push_back(hat);
    }
    return others;
}

void MagicHatView::ResetMagicHatItemData() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->ResetData();
}

void MagicHatView::MagicHatToNormal() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->SetNormalState();
}

void MagicHatView::ResetAllMagicHatPos() {
    for (size_t i = 0; i < _magicHatItems.size(); i++) {
        Place(*_magicHatItems[i], InitPos[i]);
        _magicHatItems[i]->ShowMagicHat();
        _magicHatItems[i]->MagicHatItemAniIdle();
    }
}

// --- In and out at the sides

void MagicHatView::AllMagicHatMoveIN() {
    for (size_t i = 0; i < _magicHatItems.size(); i++) {
        MagicHatItem& hat = *_magicHatItems[i];
        Place(hat, PlaceOutside(i, node->GetSize().width));
        hat.ShowMagicHat();
        if (IsInner(i)) hat.SetLowTableBottomPos();
    }
    Run(DelayMoveIn());
}

Routine MagicHatView::DelayMoveIn() {
    const InputBlock block = Block(Input::Touches);
    const auto movePair = [this](size_t left, size_t right) {
        for (const size_t i : {left, right}) _magicHatItems[i]->MoveIn(InitPos[i]);
        _magicHatItems[left]->PlayMoveToRight();
        _magicHatItems[right]->PlayMoveToLeft();
    };
    co_await Seconds(0.3);
    movePair(0, 3);
    co_await Seconds(0.2);
    movePair(1, 2);
    co_await Seconds(0.4);
    const MagicHatModule& hats = MagicHats();
    if (!hats.IsFinishGuide && hats.MagicHatLevel == 1) ShowGuide1();
}

void MagicHatView::TableMoveOut() {
    for (size_t i = 0; i < _magicHatItems.size(); i++) {
        const Point outside = PlaceOutside(i, node->GetSize().width);
        Move(_magicHatItems[i]->node, outside, 0.6).Delay(IsInner(i) ? 0.1 : 0);
    }
}

// --- The next level

void MagicHatView::HideAllProp() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->HideItem();
}

Routine MagicHatView::AllPropJumpIn() {
    const InputBlock block = Block(Input::Touches);
    co_await Seconds(0.9);
    if (MagicHatHelper::IsInNewStage()) {
        Run(DelayShowNewStage());
    } else {
        for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->JumpIn();
    }
    co_await Seconds(0.4);
    if (!MagicHats().IsFinishGuide) PointAtHats();
}

Routine MagicHatView::DelayShowNewStage() {
    LogHelp::LogDebug(LogLabel::MagicHat, "ShowNewStage!!!!");
    const InputBlock block = Block(Input::Touches);
    for (const Ref<MagicHatItem>& hat : _magicHatItems) EffectMgr::CloseTFEffect(hat->node);
    co_await Seconds(0.2);
    _newStage->SetOn(true);
    SoundBase::Play("get_props");
    _magicGril->PlayWave2Ani();
    co_await Seconds(0.8);
    MagicHatToNormal();
    AllMagicHatMoveIN();
    co_await Seconds(0.5);
    _newStage->SetOn(false);
    co_await Seconds(0.5);
}

// --- The joker, and a replay

void MagicHatView::HideThreeProp() {
    for (const Ref<MagicHatItem>& hat : OtherHats()) hat->HideItem();
}

// The joker's hat jumps out, and the other hats jump back in, closed.
Routine MagicHatView::DelayShowJokerReturn() {
    const InputBlock block = Block(Input::Touches);
    SetThreeMagicHatAndAjoker();
    _pot->AllPropShowAni();
    co_await Seconds(0.5);
    AllHatOnlyJumpIn();
    co_await Seconds(1);
}

void MagicHatView::SetThreeMagicHatAndAjoker() {
    for (size_t i = 0; i < _magicHatItems.size(); i++) Place(*_magicHatItems[i], InitPos[i]);
    for (const Ref<MagicHatItem>& hat : OtherHats()) {
        hat->ResetData();
        hat->SetNormalState();
        hat->HideMagicHat();
    }
}

void MagicHatView::AllHatOnlyJumpIn() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (hat->IsJoker) {
            hat->OnlyJokerJumpOut();
        } else {
            hat->OnlyJumpIn();
        }
    }
}

void MagicHatView::ResetThreeMagicHat() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (hat->IsJoker) hat->HideMagicHat();
    }
    SetOtherThreeReward();
}

void MagicHatView::ShowThreeRewardsAfterJoker() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (hat->IsJoker) {
            hat->node->SetOn(false);
        } else {
            hat->ResetData();
        }
    }
}

Routine MagicHatView::DelayMoveToReplayPos() {
    const std::vector<Ref<MagicHatItem>> hats = OtherHats();  // the first one goes furthest
    for (size_t i = 0; i < hats.size(); i++) {
        hats[i]->ResetData();
        hats[i]->SetNormalState();
        Place(*hats[i], ReplayStartPos[2 - i]);
    }
    SetOtherThreeReward();
    for (size_t i = 0; i < hats.size(); i++) {
        hats[i]->MoveToReplayPos(ReplayPos[2 - i]);
        co_await Seconds(0.2);
    }
}

Routine MagicHatView::HatRemoveToView() {
    const std::vector<Ref<MagicHatItem>> hats = OtherHats();
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (hat->IsJoker) hat->ResetAni();
    }
    for (const Ref<MagicHatItem>& hat : hats) hat->HideReward();
    co_await Seconds(0.33);
    for (size_t i = 0; i < hats.size(); i++) {
        hats[i]->MoveToRight(3 - int(i));
        co_await Seconds(0.15);
    }
    StartNewRoundMagicHat();
    co_await Seconds(1);
    ShowHat();
    AllMagicHatMoveIN();
}
