// Widget that lists the 30 levels of a magic hat round. The pointer climbs to level 7; after that the list scrolls.
#pragma once
#include "engine/scene/part.h"

class MagicLadder final : public Component {
public:
    struct Fields {
        Ref<Node> pointer;
    } fields;

    void InitMagicHatLevelList(int level);
    void ShowPreview();       // shows the top end, before a round
    void LevelUp(int level);  // animates from `level - 1`; past the last level it only turns that row green

private:
    Ref<Node> Root(int level) const;
    Ref<class MagicHatListItem> Row(int level);  // created on first use
    void LayOut(int level, int current);         // scrolls to `level`; rows below `current` show as passed
    void SplashMagicList(int level);
};
