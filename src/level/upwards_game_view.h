// A puppy under balloons: flies through the gaps of the board as far as the rules find a way, and the board comes down
// with it. Above the first row a dog looks out for it; there it arrives when the level is won.
#pragma once
#include <functional>

#include "engine/scene/part.h"

class Animator;

class UpwardsGameView : public Component {
public:
    static inline Ref<UpwardsGameView> Instance;  // of the level's scene; none in other modes

    void OnAim(int cell);
    Routine GameVictoryAnitor();  // to the dog

    void OnCreate() override;
    void OnStart() override;

private:
    void InitGame();
    void EndRound(std::function<void()> goOn);
    Routine ChgFlyAnimalPos();
    Routine MoveFlyAnimal();
    void ScrollTo(int row);
    Routine LookOut();

    Part<Node> _flyAnimal{this, "FlyAnimal"};
    Part<Animator> _flyBone{this, "FlyAnimal/WaitingDog_Balloon"};
    Ref<Node> _meshes, _boneEndPos;
    Ref<Animator> _dog;
    RoutineHandle _lookOut;
    std::function<void()> _goOn;
    int _movePos = -1;  // the cell where it is shown
};
