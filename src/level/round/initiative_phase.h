// Animates the initiative phase, in which balls act by themselves after a shot: variant and dyeing balls change their
// neighbours, turn balls rotate theirs, and standby balls land. Then it finishes the round.
#pragma once
#include <map>

#include "board/pieces/ball_types.h"
#include "engine/base/ordered_map.h"
#include "engine/scene/component.h"

class InitiativePhase : public Component {
public:
    static inline Ref<InitiativePhase> Instance;  // of the level's scene

    void MarkCell(int cell);  // call when a ball is removed; a variant or dyeing ball leaves a marker

    void OnCreate() override;

private:
    void AddInitiativeList(int ballId) { _initiativeList.insert(ballId); }
    void InitiaBallAction() { Run(InitiaBallCtrip()); }
    Routine InitiaBallCtrip();
    Routine VariantBallAction();
    Routine DyeColorAction();
    Routine DyeNeighborColor(int cell, EColorType color);
    Routine VariantBallByIndex(int cell);
    Routine DyeBallColorByIndex(int cell, EColorType color);
    bool TakeMarker(int cell);  // removes it; false if there was none

    OrderedSet<int> _initiativeList;    // balls that have acted
    std::map<int, Ref<Node>> _markers;  // by cell
};
