// What a level shows when a ball goes: its fragments, and the effect of its kind.
#pragma once
#include <string>
#include <vector>

#include "board/pieces/ball_types.h"
#include "engine/graphics/picture.h"
#include "engine/scene/component.h"

class GameResMgr : public Component {
public:
    struct Fields {
        std::vector<std::vector<std::string>> FragmentIcons;  // names in the game's atlas: red, orange, blue, green
    } fields;
    static inline Ref<GameResMgr> Instance;  // of the level's scene
    void OnCreate() override { Instance = this; }

    Picture GetBallBurstSprite(EColorType color) const;  // one by chance; none without a colour
    // Out of the particle pools, inactive. None for kinds that go without.
    static Ref<Node> GetBubbleHideEffect(BubbleType kind, EColorType color);
    // Where `place` stands, in front of what stands beside it. It outlives the place. None is left out.
    static void PlayEffectAt(const Node& place, Ref<Node> effect);
};
