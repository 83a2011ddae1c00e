// The thirty levels of a run behind the hats. The pointer climbs to the seventh; then it stays and the ladder scrolls.
#pragma once
#include "engine/scene/part.h"

class MagicLadder final : public Component {
public:
    struct Fields {
        Ref<Node> pointer;
    } fields;

    void InitMagicHatLevelList(int level);
    void ShowPreview();       // its top end, before a run
    void LevelUp(int level);  // from the one before; beyond the last level only that one turns green

private:
    Ref<Node> Root(int level) const;
    Ref<class MagicHatListItem> Row(int level);  // made when first asked for
    void Place(int level, int current);          // the layout of `level`, with the rows before `current` passed
    void SplashMagicList(int level);
};
