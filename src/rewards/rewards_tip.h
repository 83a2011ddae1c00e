// A speech bubble beside a gift that lists what is in it.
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

    // Open until any touch, in `root`, which stands where the tail shall point. `opener` is disabled meanwhile. The
    // bubble is made from the template `key` once, and kept.
    static void Open(Ref<Node> root, Ref<Button> opener, std::span<const Reward> rewards, const char* key,
                     std::optional<PropTipType> type = {});
    void SetPropTipType(PropTipType type) { fields.TipType = type; }
    void ResetRewards(std::span<const Reward> rewards);

private:
    float GetRewardTipPos(int pairs) const;
    void Place(int pairs);
    Part<Node> _rewards{this, "Rewards"};
};
