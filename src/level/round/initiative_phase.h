// When a shot has been played to its end, some balls act by themselves: those around a variant or dyeing ball that went
// change, turning balls turn their neighbours, carried ones land. Then the round ends.
#pragma once
#include <map>

#include "board/pieces/ball_types.h"
#include "engine/base/ordered_map.h"
#include "engine/scene/component.h"

class InitiativePhase : public Component {
public:
    static inline Ref<InitiativePhase> Instance;  // of the level's scene

    void MarkCell(int cell);  // a ball went here; a variant or dyeing ball leaves a marker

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
    bool TakeMarker(int cell);  // whether there was one

    OrderedSet<int> _initiativeList;    // balls that have acted
    std::map<int, Ref<Node>> _markers;  // by cell
};
