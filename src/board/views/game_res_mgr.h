// Resources for ball removal: fragment sprites and the particle effect of each kind.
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

    Picture GetBallBurstSprite(EColorType color) const;  // a random fragment; empty for None
    // Returns an inactive effect from the particle pools; null for kinds without one.
    static Ref<Node> GetBubbleHideEffect(BubbleType kind, EColorType color);
    // Plays the effect at the node's position, as its frontmost sibling, so it outlives the node. Ignores null.
    static void PlayEffectAt(const Node& at, Ref<Node> effect);
};
