/*
 * Shows the key bar over the garden's box and works through the boxes that are due. After a round
 * the bar starts from the saved old values, is tweened to the current ones, and these are saved in
 * turn. The home task opens the box popup; when that closes, AfterBox either ends the task or
 * keeps it for the next box, which the gate's clip event opens through JudgePopGift.
 */
#include "events/treasure/treasure_gift.h"

#include <algorithm>

#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_mgr.h"
#include "home/pages/home_view.h"
#include "level/run/game_data_mgr.h"
#include "rewards/effect_mgr.h"
#include "rewards/rewards_tip.h"

namespace {

const Registered<TreasureGift> TreasureGiftClass("TreasureGift");

constexpr float BarWidth = 400;
constexpr double FillTime = 0.5, OpenTime = 3;

}  // namespace

void TreasureGift::OnCreate() {
    Instance = this;
    _giftBtn->onClick.Add({this, &TreasureGift::OnGiftBtnClick});
    // After a round the new keys have yet to fly in, so the saved values are shown and ProgressUp
    // does the rest.
    if (!GameDataMgr::Instance().IsGameBack) return InitProgress();
    ShowBar(float(Garden().GiftOldProgress));
    ShowKeys(float(Garden().GiftOldKeyNum));
}

// --- The bar

void TreasureGift::InitProgress() {
    LogHelp::LogDebug(LogLabel::Treasure, "TreasureGift InitProgress");
    GiftBagModule& garden = Garden();
    // Saved before drawing, because the two calls below read the saved values.
    garden.SetOldProgress(garden.GetKeyProgress());
    ShowBar(float(garden.GiftOldProgress));
    ShowKeys(float(garden.GiftOldKeyNum));
}

void TreasureGift::ShowBar(float percent) {
    Insets inset = _handle->GetPlacement().inset;
    // At 25 percent the inset is 300, which leaves 100 of the 400 for the bar.
    inset.right = BarWidth * (1 - std::clamp(percent / 100, 0.f, 1.f));
    _handle->SetInset(inset);
    _handle->SetOn(percent > 5);  // otherwise narrower than its rounded ends
}

void TreasureGift::ShowKeys(float keys) {
    _progressText->SetText(fmt::format("{}/{}", int(keys), Garden().ReturnTreasureKeyNeed()));
}

// Both tweens take the same time, so the returned one, the bar's, marks the end of both.
Tween TreasureGift::DigitalAnimation(int fromPercent, int toPercent, int fromKeys, int toKeys) {
    TweenValue(this, fromKeys, toKeys, FillTime, {this, &TreasureGift::ShowKeys});
    return TweenValue(this, fromPercent, toPercent, FillTime, {this, &TreasureGift::ShowBar});
}

void TreasureGift::ProgressUp(Action callBack) {
    LogHelp::LogDebug(LogLabel::Treasure, "TreasureGift ProgressUp!");
    // Opens the key panel first, so that the bar is visible by the time it moves.
    OnProgressClick();
    Wait(this, 0.5).Then(this, [this, callBack] { UpdateProgress(callBack); });
}

void TreasureGift::UpdateProgress(const Action& callBack) {
    GiftBagModule& garden = Garden();
    _newProgress = garden.GetKeyProgress();
    const int keys = std::min(garden.Keys(), garden.ReturnTreasureKeyNeed());
    // The bar stops at full even if there are keys to spare. The old values are passed on here,
    // before the next line overwrites them.
    DigitalAnimation(garden.GiftOldProgress, std::min(_newProgress, 100), garden.GiftOldKeyNum, keys).Then(callBack);
    // 130 percent is saved as 30, the part that counts towards the following box; exactly 100
    // stays 100.
    garden.SetOldProgress(_newProgress > 100 ? _newProgress - 100 : _newProgress);
}

// --- Touches

void TreasureGift::OnPointerDown(const PointerEvent&) {
    if (_giftBtn->interactable) TreasureMgr::Instance->GiftDownScale();
}

void TreasureGift::OnPointerUp(const PointerEvent&) {
    TreasureMgr::Instance->GiftUpScale();
}

void TreasureGift::OnGiftBtnClick() {
    RewardsTip::Open(_tipRoot, _giftBtn, Garden().ReturnTreasureAward(), "RewardTip/RewardsTipDownTxt",
                     PropTipType::Middle);
    OnProgressClick();
}

void TreasureGift::OnProgressClick() {
    EffectMgr::OpenTip(_progress, _giftBtn);
    // Each touch restarts the wait. Otherwise the earlier timer would close the panels too soon.
    _autoClose.Kill();
    _autoClose = Wait(this, OpenTime).Then(this, [this] {
        for (const Ref<Node> panel : {_progress.Get(), _tipRoot.Get()}) EffectMgr::CloseTip(panel);
    });
}

// --- A full box

void TreasureGift::TreasureGiftTask(Action callBack) {
    // The callback must run even with nothing to open, or the home task would never finish.
    if (!Garden().IsBoxDue()) return callBack();
    _treasureGiftTaskCallBack = std::move(callBack);
    JudgePopGift();
}

void TreasureGift::JudgePopGift() {
    const GiftBagModule& garden = Garden();
    if (!garden.IsBoxDue()) return;
    // The level is captured now, so that AfterBox can tell whether it has changed by the time the
    // popup closes.
    HomeView::Instance->Open({"TreasureGift", PopType::Normal},
                             {this, [this, tier = garden.GiftAwardLevel] { AfterBox(tier); }});
}

// While another box is due the home task stays unfinished, so that no other popup opens between two boxes.
void TreasureGift::AfterBox(int tier) {
    const GiftBagModule& garden = Garden();
    const bool wasOpened = garden.GiftAwardLevel != tier;  // false if another popup closed this one
    // The popup removed the box from the scene on starting. No new one is brought in if it was not
    // opened, so it is put back here.
    if (!wasOpened && TreasureMgr::Instance) TreasureMgr::Instance->CreateTreasureBox();
    InitProgress();
    // The callback is taken out before it is called, so that it runs once and may itself start a
    // new task.
    if (!wasOpened || !garden.IsBoxDue()) std::exchange(_treasureGiftTaskCallBack, {})();
    // Keys beyond the last box's need are replayed from zero for the new box.
    if (_newProgress > 100) DigitalAnimation(0, garden.GiftOldProgress, 0, garden.Keys());
}
