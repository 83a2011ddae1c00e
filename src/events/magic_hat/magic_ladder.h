// The thirty levels of a run behind the hats. The pointer climbs to the seventh; then it stays, and the ladder comes
// down.
#pragma once
#include "engine/scene/part.h"

class MagicLadder final : public Component {
public:
    struct Fields {
        Ref<Node> pointer;
    } fields;

    void ShowLevel(int level);  // as it stands at this level
    void ShowTop();             // what awaits whoever begins
    void LevelUp(int level);    // comes from the one before; beyond the last that only turns green

private:
    Ref<class MagicHatListItem> Row(int level) const;
    void ShowRows(int level, int first, int last);
    void Place(float list, int pointer);
};
