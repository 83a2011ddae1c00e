// View of the climbing mode: a puppy on balloons flies along the model's path while the board scrolls with it. On a win
// it reaches the dog waiting above the top row.
#pragma once
#include <functional>

#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"
#include "level/round/round_stage.h"

class UpwardsGameView : public Component {
public:
    static inline Ref<UpwardsGameView> Instance;  // of the level's scene; null in other modes

    void SetLucencyUpwards(int cell);  // fades the balloons while the aim is on the puppy
    Routine GameVictoryAnitor();       // the victory flight to the dog

    void OnCreate() override;
    void OnStart() override;
    void OnLateFrame() override;

    // Not called by the game
    void ChgFlyAnimalRotation(int direction);  // no animation; see LeanOf

private:
    void InitGame();
    void MeshMoveBegin() { _isOnSlidingBoard = true; }
    void MeshMoveEnd();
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
    Part<Node> _arriveEffect{this, "FlyAnimal/FX_Special_Arrive"}, _loopPivot{this, "FlyAnimal/RotatePos"};
    Ref<Node> _meshes, _boneEndPos;
    Ref<Animator> _dog;
    RoutineHandle _lookOut, _scroll;
    std::vector<int> _meshTarget;  // rows to which the board has yet to scroll
    RoundStage::Rows _dropRows;    // dropped as they leave the screen
    int _maxRow = 0;               // the lowest one on screen
    bool _isMoveFinish = false;    // the puppy is at the top
    bool _isOnSlidingBoard = false;
    std::function<void()> _goOn;
    int _movePos = -1;  // the cell where it is shown
};
