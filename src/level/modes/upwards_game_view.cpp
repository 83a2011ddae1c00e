#include "level/modes/upwards_game_view.h"

#include <algorithm>
#include <array>

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "board/model.h"
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "core/event_bus.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "level/main_game.h"
#include "level/modes/upwards_game_mold.h"

namespace {

const Registered<UpwardsGameView> UpwardsGameViewClass("UpwardsGameView");

constexpr float FastScroll = 10, CalmScroll = 4;
constexpr int RowsAbove = 4, LeastDepth = 5;  // the board moves when the puppy has left its lower rows
constexpr int FirstUnseen = 11;               // rows below the uppermost
constexpr float ScreenTop = 9;                // the board scrolls faster while the puppy is above this
constexpr float HoverY = -2.2f;               // just below the lowest row at rest
constexpr double FirstLook = 7;
constexpr float DogRange = 145;  // the dog's x range to each side

UpwardsGameMold& UpwardsMold() {
    return static_cast<UpwardsGameMold&>(Model());
}

// Lean angle for the direction from the next cell back to the puppy's; -1 at the end of the path.
float LeanOf(int direction) {
    constexpr std::array<float, 6> degrees = {90, 330, 30, 270, 330, 30};
    return size_t(direction) < degrees.size() ? degrees[size_t(direction)] : 0;
}

// The puppy is wider than a cell: at the walls it keeps a little inside.
Point PositionOnCell(int cell) {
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
    if (const Ref<Node> house = AABUtil::InstantiateSyn("DogHouse", border)) {
        _dog = house->Find("DogSpine2")->Get<Animator>();
        _dog->ended.Add({this, &UpwardsGameView::OnDogClipEnd});
        _boneEndPos = house->Find("BoneEndPos");
    }
    EnumEvent::Register(EventDefine::InitGameDic, {this, &UpwardsGameView::InitGame});
    UpwardsMold().EndRoundEvent = {this, &UpwardsGameView::EndRound};
    MainGame::Instance->MeshMoveBegin.Add({this, &UpwardsGameView::MeshMoveBegin});
    MainGame::Instance->MeshMoveEnd.Add({this, &UpwardsGameView::MeshMoveEnd});
    InitGame();
}

void UpwardsGameView::OnStart() {
    if (_dog) _lookOut = Run(LookOut());
}

// After a shot that clears many rows, the puppy lets go of the board before it is carried down to the table.
void UpwardsGameView::OnLateFrame() {
    if (!_isOnSlidingBoard || _flyAnimal->WorldPosition().y >= HoverY) return;
    _isOnSlidingBoard = false;
    _flyAnimal->SetParent(MainGame::Instance->fields.GameRoot, Keep::World);
}

void UpwardsGameView::MeshMoveEnd() {
    _isOnSlidingBoard = false;
    if (_flyAnimal->Parent() != node) _flyAnimal->SetParent(node, Keep::World);
}

void UpwardsGameView::InitGame() {
    _movePos = UpwardsMold().MovePos();
    _flyAnimal->SetWorldPosition(PositionOnCell(_movePos));
}

void UpwardsGameView::SetLucencyUpwards(int cell) {
    LucencyFlyAni(cell < 0 || cell != _movePos);
}

void UpwardsGameView::LucencyFlyAni(bool isOpaque) {
    _balloons->SetAlpha(isOpaque ? 1 : 0.5f);
}

void UpwardsGameView::ChgFlyAnimalRotation(int direction) {
    _flyAnimal->SetRotation(LeanOf(direction));
}

// --- The end of the round

void UpwardsGameView::EndRound(std::function<void()> goOn) {
    _goOn = std::move(goOn);
    Run(ChgFlyAnimalPos());
}

Routine UpwardsGameView::ChgFlyAnimalPos() {
    MainGame& stage = *MainGame::Instance;
    LucencyFlyAni(true);
    while (UpwardsMold().IsFlying()) {
        SoundBase::Play("target_fly");
        co_await MoveFlyAnimal();
        stage.DestroyBallLockElem();
        stage.Run(stage.TierDropUpBall());
        co_await stage.SettleBoard();
        UpwardsMold().FlyEndAction();
    }
    stage.DestroyBallLockElem();
    stage.DropUpBall();
    co_await stage.EndStandby();
    std::exchange(_goOn, {})();
}

Routine UpwardsGameView::MoveFlyAnimal() {
    _maxRow = ConvertCoord::Row(MainGame::Instance->GetMaxDicIndex());
    _dropRows = MainGame::Instance->CalculateDropUpBall();
    const std::vector<int> path = UpwardsMold().MovePath();
    size_t i = 0;
    if (const float y = _flyAnimal->WorldPosition().y; y > PositionOnCell(_movePos).y + 0.1f) {
        while (i + 1 < path.size() && PositionOnCell(path[i]).y < y) i++;  // its cell has sunk: it joins the path here
    }
    for (; i < path.size(); i++) {
        const Hex cell = ConvertCoord::QoffsetToHex(path[i]);
        const Point to = PositionOnCell(path[i]);
        const double seconds = Distance(_flyAnimal->WorldPosition(), to) / TimeDefine::Now.BalloonSpeed;
        co_await Move(_flyAnimal.Get(), *_meshes->FromWorld(to), seconds).Ease(Ease::Linear);
        const int back = i + 1 < path.size() ? cell.GetNeighborDirec(ConvertCoord::QoffsetToHex(path[i + 1])) : -1;
        Rotate(_flyAnimal.Get(), LeanOf(back), 0.2);
        if (cell.r >= _maxRow - LeastDepth) continue;
        _meshTarget.push_back(cell.r - RowsAbove);
        if (!_scroll) _scroll = Run(MoveToPosition());
    }
    _movePos = UpwardsMold().MovePos();
    if (_scroll) co_await _scroll;
}

Routine UpwardsGameView::MoveToPosition() {
    for (size_t i = 0; i < _meshTarget.size(); i++) {  // the flight appends more meanwhile
        const int row = _meshTarget[i];
        const Point to = CreateBall::Instance->CalculateMeshPos(row);
        for (Point at = _meshes->WorldPosition(); at != to;) {
            const bool hurries = _flyAnimal->WorldPosition().y > ScreenTop || _movePos == UpwardsMold().MovePos();
            at = MoveTowards(at, to, (hurries ? FastScroll : CalmScroll) * float(GameTime().delta));
            _meshes->SetWorldPosition(at);
            co_await NextFrame();
        }
        if (const auto unseen = _dropRows.extract(row + FirstUnseen)) {
            MainGame::Instance->TierDropUpBall(unseen.key(), unseen.mapped());
        }
    }
    _maxRow = _meshTarget.back() + GameBase::ScreenRow;
    _meshTarget.clear();
}

// --- The dog

Routine UpwardsGameView::LookOut() {
    for (double pause = FirstLook;; pause = LookRandom().Real(6, 9)) {
        co_await Seconds(pause);
        Duck();
    }
}

void UpwardsGameView::Duck() {
    if (!_dog->Current().ends_with("Down")) _dog->Play(_dog->Current().starts_with("Left") ? "LeftDown" : "Down");
}

// After ducking, the dog comes up at a random x, or in the centre once the puppy has reached the top.
void UpwardsGameView::OnDogClipEnd(const std::string& clip) {
    if (clip == "Up" && !_isMoveFinish) _dog->Play("Idle");
    if (!clip.ends_with("Down")) return;
    const int way = _isMoveFinish ? 0 : LookRandom().Below(3);
    _dog->node->SetX(_isMoveFinish ? 0 : float(LookRandom().Real(-DogRange, DogRange)));
    _dog->node->SetScale({way == 1 ? -1.0f : 1.0f, 1});
    _dog->Play(way == 0 ? "Up" : "LeftUp");
}

// The puppy flies a loop and then to the dog, which waves the dog tag.
Routine UpwardsGameView::GameVictoryAnitor() {
    if (!_dog) co_return;
    _lookOut.End();
    _isMoveFinish = true;
    Duck();
    co_await Seconds(0.5);
    const Ref<Node> animal = _flyAnimal.Get(), balloons = _flyBone->node;
    const float side = animal->WorldPosition().x < 0 ? 1 : -1;  // loop towards the side with more space
    _arriveEffect->SetOn(true);
    _flyBone->Play("Ani_Balloon_Launch");
    _loopPivot->SetWorldPosition(animal->WorldPosition() + Point{1.5f * side, 0});
    balloons->SetParent(_loopPivot.Get(), Keep::World);
    co_await Spin(_loopPivot.Get(), -360 * side, 0.5).Ease(Ease::Linear);
    _arriveEffect->SetOn(false);
    balloons->SetParent(animal, Keep::World);
    const Point way = _boneEndPos->WorldPosition() - animal->WorldPosition();
    Rotate(animal, DegreesOf(way) - 90, 0.3);
    Scale(animal, 0.25f, 0.5).Ease(Ease::InQuad);  // it enters the house
    co_await MoveWorld(animal, _boneEndPos->WorldPosition(), 0.5).Ease(Ease::Linear);
    SoundBase::Play("target_dog");
    animal->SetOn(false);
    _dog->Play("GetDogTag");
    co_await Until([this] { return !_dog->IsPlaying(); });
    _dog->Play("Victory");
}
