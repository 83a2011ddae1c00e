#include "shooting/born_box_mgr.h"

#include <algorithm>

#include "assets/sprite_atlas_mgr.h"
#include "board/model.h"
#include "board/roles.h"
#include "core/event_bus.h"

namespace {

EColorType ConfigColor(int id) {
    const BallConfig* config = BallConfMgr::Instance().GetBallConfig(id);
    return config ? config->ColorType : EColorType::None;
}

}  // namespace

int BornBoxMgr::GenBabyNum() {
    return IsChosen(PropID::ThreeBallBooster) ? 3 : 2;
}

void BornBoxMgr::Clear() {
    _babyNum = GenBabyNum();
    _babyBalls.clear();
    _ballQueue.clear();
    _flyingBall = -1;
}

void BornBoxMgr::Init() {
    InitBalls(Model().Level().BallList);
    InitBabyBalls();
}

void BornBoxMgr::InitBalls(const std::vector<int>& ballList) {
    _ballQueue = ballList;
    if (Host().IsInTreasureRoom()) _ballQueue.resize(ballList.size() - (ballList.size() + 9) / 10);
}

void BornBoxMgr::Take(int id) {
    _babyBalls.push_back(Model().CreateNewBallData(id).Id());
}

// The first balls need a colour that is on screen; later ones only need it somewhere on the board.
void BornBoxMgr::InitBabyBalls() {
    const int count = std::min(_babyNum - BabyNum(), int(_ballQueue.size()));
    for (int i = 0; i < count; i++) {
        int id = GenBornId();
        if (!Model().IsScreenAllBallColor(ConfigColor(id))) id = PlainBallId(Model().RandomScreenBallExistColor());
        Take(id);
    }
}

int BornBoxMgr::GenBornId() {
    const int id = _ballQueue.front();
    _ballQueue.erase(_ballQueue.begin());
    return TryGetBollId(id);
}

int BornBoxMgr::TryGetBollId(int id) {
    return Model().HasBallColor(ConfigColor(id)) ? id : PlainBallId(Model().RandomLaunchColor());
}

BallBase* BornBoxMgr::GetBabyBall(int slot) const {
    return size_t(slot) < _babyBalls.size() ? Model().GetMadeBall(_babyBalls[size_t(slot)]) : nullptr;
}

EColorType BornBoxMgr::GetBabyColor(int slot) const {
    const BallBase* ball = GetBabyBall(slot);
    return ball ? ball->ColorType() : EColorType::None;
}

Picture BornBoxMgr::GetBabySprite(int slot) const {
    const BallBase* ball = GetBabyBall(slot);
    return ball ? SpriteAtlasMgr::GetGameSprite(ball->BallConfig().Sp()) : Picture();
}

void BornBoxMgr::BallFly() {
    if (!HasBabyBall()) return;
    _flyingBall = _babyBalls.front();
    _babyBalls.erase(_babyBalls.begin());
}

BallBase* BornBoxMgr::NewOneBabyBall() {
    if (_ballQueue.empty()) return nullptr;
    Take(GenBornId());
    return GetBabyBall(BabyNum() - 1);
}

BallBase* BornBoxMgr::DequeueBaby() {
    if (_flyingBall < 0) BallFly();
    return Model().GetMadeBall(std::exchange(_flyingBall, -1));
}

bool BornBoxMgr::SwitchBabyBall() {
    if (_babyBalls.size() < 2) return false;
    std::rotate(_babyBalls.begin(), _babyBalls.begin() + 1, _babyBalls.end());
    EnumEvent::Dispatch(EventDefine::BornFirstBallChg);
    return true;
}

bool BornBoxMgr::CheckResetBall() {
    const GameState state = GameTypeMgr::Instance().GameState();
    if (state == GameState::GameVictory || state == GameState::GameFail) return false;
    GameBase& model = Model();
    bool changed = false;
    for (int id : _babyBalls) {
        BallBase& ball = *model.GetMadeBall(id);
        const EColorType color = ball.ColorType();
        const bool known =
            model.GetSurplusColorNum() > 0 ? model.HasBallColor(color) : model.IsRoundRandomBallsColor(color);
        if (known && model.IsScreenAllBallColor(color)) continue;
        ball.SetBallConfig(*BallConfMgr::Instance().GetBallConfig(PlainBallId(model.RandomScreenBallExistColor())));
        changed = true;
    }
    return changed;
}

void BornBoxMgr::InitAddBalls(int count) {
    const auto* rescue = dynamic_cast<const SavesPets*>(&Model());
    if (rescue && GameTypeMgr::Instance().GameState() == GameState::GameFail) {
        _ballQueue.push_back(rescue->GetRandomPetId());
        count--;
    }
    _ballQueue.insert(_ballQueue.end(), size_t(std::max(count, 0)), BallConfig::DefaultBall);
}

void BornBoxMgr::AddBallByQueueSize(int count) {
    if (count > 0) InitAddBalls(count);
}

void BornBoxMgr::AddBallQueueSize() {
    const int five = IsChosen(PropID::FiveMovesBooster) ? 5 : 0;
    AddBallByQueueSize(five + (IsChosen(PropID::ThreeMovesBooster) ? 3 : 0));
}

int BornBoxMgr::AddBalls(int count) {
    const int before = GetRemainNum();
    _ballQueue.insert(_ballQueue.end(), size_t(count), BallConfig::DefaultBall);
    const int free = std::min(_babyNum - BabyNum(), int(_ballQueue.size()));
    for (int i = 0; i < free; i++) Take(GenBornId());
    return before + count;
}

int BornBoxMgr::SubBalls(int count) {
    for (; count > 0 && HasBall(); count--) (_ballQueue.empty() ? _babyBalls : _ballQueue).pop_back();
    return GetRemainNum();
}

int BornBoxMgr::PayFor(BallBase& burst) {
    if (burst.BubbleType() == BubbleType::Rezoru) return 0;  // fast path: skips the dynamic_cast
    auto* payer = dynamic_cast<PaysLauncher*>(&burst);
    // A flower that goes on turning after the last shot may carry a clock into the wall when the level is lost already.
    if (!payer || GameTypeMgr::Instance().GameState() == GameState::GameFail) return 0;
    const int balls = payer->LauncherBalls();
    if (std::exchange(payer->IsPaid, true)) return balls;
    if (balls > 0) AddBalls(balls);
    if (balls < 0) SubBalls(-balls);
    return balls;
}
