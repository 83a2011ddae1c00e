// Tooltip: a speech bubble beside a gift that lists its rewards.
#pragma once
#include <optional>
#include <span>

#include "engine/scene/part.h"
#include "foundation/reward.h"

class Button;

enum class PropTipType { Middle, Left, Right };  // where the bubble has its tail

class RewardsTip final : public Component {
public:
    struct Fields {
        PropTipType TipType = PropTipType::Right;
    } fields;

    // Opens the tip under `root`, whose position the tail points at. Any touch closes it; `opener` is disabled until
    // then. The bubble is instantiated from the template `key` once and reused.
    static void Open(Ref<Node> root, Ref<Button> opener, std::span<const Reward> rewards, const char* key,
                     std::optional<PropTipType> type = {});
    void SetPropTipType(PropTipType type) { fields.TipType = type; }
    void ResetRewards(std::span<const Reward> rewards);

private:
    float GetRewardTipPos(int count) const;
    void PositionBubble(int count);
    Part<Node> _rewards{this, "Rewards"}, _firstSlot{this, "Rewards/1"};
};
