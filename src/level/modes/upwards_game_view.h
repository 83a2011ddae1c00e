// A puppy under balloons: flies through the gaps of the board as far as the rules find a way, and the board comes down
// with it. Above the first row a dog looks out for it; there it arrives when the level is won.
#pragma once
#include <functional>

#include "engine/scene/part.h"
#include "level/round/round_stage.h"

class Animator;

class UpwardsGameView : public Component {
public:
    static inline Ref<UpwardsGameView> Instance;  // of the level's scene; none in other modes

    void SetLucencyUpwards(int cell);          // the balloons turn half transparent while the aim lies on the puppy
    void ChgFlyAnimalRotation(int direction);  // at once; see LeanOf
    Routine GameVictoryAnitor();               // to the dog

    void OnCreate() override;
    void OnStart() override;

private:
    void InitGame();
    void LucencyFlyAni(bool isOpaque);
    void EndRound(std::function<void()> goOn);
    Routine ChgFlyAnimalPos();
    Routine MoveFlyAnimal();
    Routine MoveToPosition();
    Routine LookOut();
    void Duck();
    void OnDogClipEnd(const std::string& clip);

    Part<Node> _flyAnimal{this, "FlyAnimal"};
    Part<Animator> _flyBone{this, "FlyAnimal/WaitingDog_Balloon"};
    Part<Node> _balloons{this, "FlyAnimal/WaitingDog_Balloon/Balloon"};
    Ref<Node> _meshes, _boneEndPos;
    Ref<Animator> _dog;
    RoutineHandle _lookOut, _scroll;
    std::vector<int> _meshTarget;  // rows to which the board has yet to scroll
    RoundStage::Rows _dropRows;    // fall as they leave the screen
    int _maxRow = 0;               // the lowest one on screen
    bool _isMoveFinish = false;    // the puppy is at the top
    std::function<void()> _goOn;
    int _movePos = -1;  // the cell where it is shown
};
