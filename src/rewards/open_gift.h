// The animated gift box of every gift popup. Clip events drive its state; the popup reacts through the callbacks.
#pragma once
#include <vector>

#include "engine/clips/clip_player.h"
#include "foundation/reward.h"
#include "rewards/prop_view.h"

enum class GiftType { None, Showing, Opening, Idle, Opened, Geting };

class OpenGift : public Component {
public:
    struct Fields {
        Ref<Node> outNode;  // a ui/RewardFan
    } fields;
    GiftType GiftStatus = GiftType::Showing;
    RewardList rewards;
    Action OnIdle, OnTapCue, OnShowRewards;

    void Play(std::string_view state) { node->Get<Animator>()->Play(state); }
    // Stops the box and returns its item views, ready to fly. Call only in state Opened; moves on to Geting.
    std::vector<Ref<PropView>> TakeRewards();

    void OnEnable() override;

    // --- Clip events
    void EnterIdle();
    void ShowTapOpen() { OnTapCue(); }
    void SetRewards() { _views = PropView::ShowList(fields.outNode, rewards); }
    void ShowRewards();
    void EnterOpened() { GiftStatus = GiftType::Opened; }

private:
    std::vector<Ref<PropView>> _views;
};
