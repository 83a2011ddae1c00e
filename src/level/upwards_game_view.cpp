/*
 * Shows the climb that the model has worked out. When the model ends a round it hands over a
 * callback; the view then flies the puppy cell by cell, scrolls the board along, settles it and
 * asks the model whether the climb goes on. The callback runs once the two agree and the board has
 * come to rest. Beside this a dog looks out in an endless routine, which the victory scene stops
 * before it uses the dog itself.
 */
#include "level/upwards_game_view.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "board/game_type.h"
#include "board/views/create_ball.h"
#include "core/event_bus.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "level/main_game.h"
#include "level/upwards_game_mold.h"

namespace {

const Registered<UpwardsGameView> Class("UpwardsGameView");

constexpr double Speed = 10, CalmScroll = 4;
constexpr int RowsAbove = 4, LeastDepth = 5;  // the board moves when the puppy has left its lower rows
constexpr int FirstUnseen = 11;               // rows below the uppermost
constexpr float ScreenTop = 9;                // higher up the board must hurry
constexpr std::array<float, 6> Lean = {90, 330, 30, 270, 330, 30};  // by the direction that it comes from
constexpr double FirstLook = 7;
constexpr float DogRoom = 145;  // to both sides

UpwardsGameMold& Model() {
    return static_cast<UpwardsGameMold&>(GameTypeMgr::Instance().GameModel());
}

auto End(const Ref<Animator>& clips) {  // of what they play
    // The condition holds its own Ref, since it is still checked after this function has returned.
    return Until([clips] { return !clips->IsPlaying(); });
}

// The puppy is wider than a cell: at the walls it keeps a little inside.
Point PlaceOnCell(int cell) {
    constexpr float Outermost = 4.55f;
    const Point middle = CreateBall::Instance->GetSquareByIndex(cell);
    return {std::clamp(middle.x, -Outermost, Outermost), middle.y};
}

}  // namespace

void UpwardsGameView::OnCreate() {
    Instance = this;
    _meshes = node->Parent();
    const Ref<Node> border = _meshes->Find("TopBorder");
    border->Find("Sideline")->SetOn(false);
    // Without the house _dog stays null, and both the lookout and the victory scene are skipped.
    if (const Ref<Node> house = AABUtil::InstantiateSyn("DogHouse", border)) {
        _dog = house->Find("DogSpine2")->Get<Animator>();
        _boneEndPos = house->Find("BoneEndPos");
    }
    EnumEvent::Register(EventDefine::InitGameDic, {this, &UpwardsGameView::InitGame});
    Model().EndRoundEvent = {this, &UpwardsGameView::EndRound};
    // Called directly too, so the puppy has its place without waiting for the event.
    InitGame();
}

void UpwardsGameView::OnStart() {
    if (_dog) _lookOut = Run(LookOut());
}

void UpwardsGameView::InitGame() {
    _movePos = Model().MovePos();
    _flyAnimal->SetWorldPosition(PlaceOnCell(_movePos));
}

void UpwardsGameView::OnAim(int cell) {
    // The balloons turn half transparent while the aim is on the puppy's own cell; -1 makes them
    // solid again.
    _flyBone->node->SetAlpha(cell >= 0 && cell == _movePos ? 0.5f : 1);
}

// --- The end of the round

void UpwardsGameView::EndRound(std::function<void()> goOn) {
    _goOn = std::move(goOn);
    Run(ChgFlyAnimalPos());
}

Routine UpwardsGameView::ChgFlyAnimalPos() {
    MainGame& stage = *MainGame::Instance;
    OnAim(-1);
    // FlyEndAction may move the model's position once more, as the rows it pushes off and the new
    // cell change what can be reached. Each pass shows one such flight.
    while (_movePos != Model().MovePos()) {
        SoundBase::Play("target_fly");
        co_await MoveFlyAnimal();
        stage.ShowReplacedBalls();
        stage.Run(stage.TierDropUpBall());
        co_await stage.SettleBoard();
        Model().FlyEndAction();
    }
    Model().CalculateDropOutBall();
    stage.ShowReplacedBalls();
    stage.DropUpBall();
    co_await stage.EndStandby();
    // The callback is taken out of the member before it runs, so it may start another round and
    // store a new one without destroying itself.
    std::exchange(_goOn, {})();
}

Routine UpwardsGameView::MoveFlyAnimal() {
    const int lowest = ConvertCoord::Row(MainGame::Instance->GameMaxIndex());
    const std::vector<int> path = Model().MovePath(_movePos);
    for (size_t i = 0; i < path.size(); i++) {
        const Hex cell = ConvertCoord::QoffsetToHex(path[i]);
        const Point to = PlaceOnCell(path[i]), from = _flyAnimal->WorldPosition();
        // The goal is converted into the board's space, so a scroll that starts during the flight
        // carries the puppy along. Distance over Speed keeps the pace even from cell to cell.
        co_await Move(_flyAnimal.Get(), *_meshes->FromWorld(to), Distance(from, to) / Speed).Ease(Ease::Linear);
        // The puppy leans towards its next step; on the last cell there is none, and it
        // straightens up.
        const int back = i + 1 < path.size() ? cell.GetNeighborDirec(ConvertCoord::QoffsetToHex(path[i + 1])) : -1;
        Turn(_flyAnimal.Get(), back < 0 ? 0 : Lean[size_t(back)], 0.2);
        // With the lowest row at 14, the board starts to follow at row 8, as 8 < 14 - 5, and
        // scrolls to row 4.
        if (cell.r < lowest - LeastDepth) ScrollTo(cell.r - RowsAbove);
    }
    _movePos = Model().MovePos();
    // A scroll may still be under way; it is stopped before the caller settles the board.
    KillTweens(_meshes);
}

void UpwardsGameView::ScrollTo(int row) {
    const Point to = CreateBall::Instance->CalculateMeshPos(row);
    const double speed = _flyAnimal->WorldPosition().y > ScreenTop ? Speed : CalmScroll;
    // The previous cell may have started a scroll that hasn't ended; two at once would pull the
    // board to different places.
    KillTweens(_meshes);
    MoveWorld(_meshes, to, Distance(_meshes->WorldPosition(), to) / speed).Ease(Ease::Linear);
    MainGame::Instance->Run(MainGame::Instance->TierDropUpBall(row + FirstUnseen));
}

// --- The dog

// Now and then it ducks and comes up elsewhere.
Routine UpwardsGameView::LookOut() {
    for (double pause = FirstLook;; pause = LookRandom().Real(6, 9)) {
        co_await Seconds(pause);
        // It has to duck from the pose it is in, so the clip that played last decides which way
        // down fits.
        const bool looksAside = _dog->Current().starts_with("Left");
        _dog->Play(looksAside ? "LeftDown" : "Down");
        co_await End(_dog);
        // One time in three it comes up straight, otherwise looking aside, and one of those two is
        // mirrored. Place and scale change while it is down.
        const int way = LookRandom().Below(3);
        _dog->node->SetX(float(LookRandom().Real(-DogRoom, DogRoom)));
        _dog->node->SetScale({way == 1 ? -1.0f : 1.0f, 1});
        _dog->Play(way == 0 ? "Up" : "LeftUp");
    }
}

// Once around for joy, then to the dog, which waves what it brought.
Routine UpwardsGameView::GameVictoryAnitor() {
    if (!_dog) co_return;
    // Otherwise the lookout could wake up in the middle of the scene and play its own clips.
    _lookOut.End();
    _dog->Play("Down");
    co_await Seconds(0.5);
    const Ref<Node> animal = _flyAnimal.Get(), balloons = _flyBone->node, rays = animal->Find("FX_Special_Arrive");
    const Ref<Node> pivot = animal->Find("RotatePos");
    const float side = animal->WorldPosition().x < 0 ? 1 : -1;  // where there is more room
    rays->SetOn(true);
    _flyBone->Play("Ani_Balloon_Launch");
    pivot->SetWorldPosition(animal->WorldPosition() + Point{1.5f * side, 0});
    // The balloons hang on a pivot 1.5 units to the side, so turning the pivot takes them round in
    // a circle. A full turn brings them back to where they were, and they can return to the puppy
    // without a jump.
    balloons->SetParent(pivot, Keep::World);
    co_await Spin(pivot, -360 * side, 0.5).Ease(Ease::Linear);
    rays->SetOn(false);
    balloons->SetParent(animal, Keep::World);
    // For a goal straight above, atan2 gives 90 degrees and the turn below becomes 0; for one to
    // the right it becomes -90.
    const Point way = _boneEndPos->WorldPosition() - animal->WorldPosition();
    ::Turn(animal, std::atan2(way.y, way.x) * float(180 / M_PI) - 90, 0.3);
    co_await MoveWorld(animal, _boneEndPos->WorldPosition(), 0.5).Ease(Ease::Linear);
    SoundBase::Play("target_dog");
    animal->SetOn(false);
    // The lookout may have left the dog off centre and mirrored.
    _dog->node->SetX(0);
    _dog->node->SetScale(1);
    _dog->Play("GetDogTag");
    co_await End(_dog);
    _dog->Play("Victory");
}
