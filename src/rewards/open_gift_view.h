// A gift drops in, a touch opens it, the next one collects what was in it.
#pragma once
#include <vector>

#include "engine/clips/clip_player.h"
#include "rewards/prop_view.h"
#include "ui/base_view.h"

enum class GiftStyle { Red, Blue };  // Blue: of the sign-in

class OpenGiftView : public BaseView {
public:
    GiftStyle style = GiftStyle::Red;
    bool isAutoOpen = false;  // opens and collects by itself
    bool isPatient = false;   // once open, it stays until the player collects
    void SetRewards(std::vector<int> rewards) { _rewards = std::move(rewards); }  // item, count, item, count
    Listeners<> OnReceivedRewards;  // grant them now: they set out for their counters. Nobody listens: they are granted
    Listeners<> OnLanded;           // they are there, and the popup has gone

    bool IsNeedConClude() const override { return false; }
    bool IsAllowEscClick() const override { return false; }
    void StartInit() override;
    void OnStart() override;

private:
    friend class OpenGift;
    Routine Show();
    Routine Wait(double seconds);  // for a touch
    void Pulse();

    Part<Animator> _giftBox{this, "GiftBox"};
    Part<Clips> _outNode{this, "GiftBox/OutNode"};
    Part<Node> _tap{this, "Tap"};
    std::vector<int> _rewards;
    std::vector<Ref<PropView>> _views;
    bool _isThere = false, _isOpened = false, _isTapped = false;
};
