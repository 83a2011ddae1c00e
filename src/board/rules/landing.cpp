// Landing of a shot: placing the ball, colour matching, skill wipes, and the effects on its neighbours.
#include <algorithm>

#include "board/board_hosts.h"
#include "board/grid/convert_coord.h"
#include "board/model.h"
#include "board/neighbours.h"
#include "board/roles.h"
#include "core/event_bus.h"
#include "engine/base/log.h"

namespace {

constexpr size_t LeastMatch = 3;

bool IsFairyHit(SkillType skill) {  // a fairy wipes groups of any size
    return skill == SkillType::FairySkill || skill == SkillType::NebulaFairy;
}

// Flood fill: collects `ball` and the connected balls of `color`. Depth first; they are wiped in the order found.
void DestroyBallsArray(const GameBase& board, const BallBase& ball, EColorType color, OrderedSet<int>& group) {
    group.insert(ball.Id());
    if (!ball.NormalEliminate(ball, color)) return;
    for (int index : ConvertCoord::Neighbors(ball.Index())) {
        const BallBase* next = board.GetBallBaseByIndex(index);
        if (next && !group.contains(next->Id()) && next->NormalEliminate(ball, color) && next->EliNormalEliminate()) {
            DestroyBallsArray(board, *next, color, group);
        }
    }
}

// A cell has only one record, so a second wipe from that cell merges its hits into it to get them animated.
void AddHits(ElementBallInfo& stored, const ElementBallInfo& more) {
    for (const auto& [cell, result] : more.WipeMap) stored.AddHit(cell, result);
}

}  // namespace

// Placing the shot

bool GameBase::IsAimShown(int target, bool isCut) const {
    if (target < 0 || _ballSkill == SkillType::LineLaser) return false;
    if (_ballSkill != SkillType::None) return true;
    const BallBase* ball = GetBallBaseByIndex(target);
    return !isCut && !(ball && ball->IsFreeBalloon());
}

bool GameBase::IsRemoveEmptyBall(int index) {
    BallBase* ball = GetBallBaseByIndex(index);
    if (!ball || ball->IsWiped() || !ball->IsFreeBalloon()) return false;
    RemoveEmptyBallData(ball->Id());
    EnumEventIntParam::Dispatch(EventDefine::EmptyBallWipe, index);
    return true;
}

BallBase* GameBase::FindBreakCrashBall(int target) const {
    if (_ballSkill != SkillType::None) return nullptr;
    BallBase* found = nullptr;
    for (int index : ConvertCoord::Neighbors(target)) {
        BallBase* ball = GetBallBaseByIndex(index);
        if (!ball || ball->BubbleType() != BubbleType::BlackHole || ball->IsLockOrClose()) continue;
        if (dynamic_cast<AbsorbsShots&>(*ball).AbsorbCount() > 0) return ball;
        if (!found) found = ball;
    }
    return found;
}

bool GameBase::IsAddGhostCacheBall(int index, BallBase& ball) {
    const BallBase* host = GetBallNoCacheByIndex(index);
    if (!host || host->BubbleType() != BubbleType::FireFly || host->IsWiped() || !host->IsLaunchTarget()) return false;
    _cacheIndex = index;
    _cacheBall = &ball;
    AddBallColor(ball);
    return true;
}

bool GameBase::AddBallByFlyBall(int index, BallBase& ball) {
    if (IsRemoveEmptyBall(index)) LogGame(" Balloon Program deadlock has been resolved");
    return IsAddGhostCacheBall(index, ball) || AddBallsDic(index, ball);
}

bool GameBase::AddBallDicByFlyBall(int index, BallBase* ball, EColorType remove) {
    if (index < 0) return false;
    if (!ball) {
        LogError("AddBallDicByFlyBall but not baby ball!!");
        return false;
    }
    if (!AddBallByFlyBall(index, *ball)) return false;
    InitRoundData();
    if (_ballSkill == SkillType::RemoveColor) {
        _removeColor = remove == EColorType::None ? RandomWipeScreenColor() : remove;
    }
    Statistics.SetUseSkill(_ballSkill);
    ball->BornBallSetOffset(index);
    EnumEventIntParam::Dispatch(EventDefine::NewBallJoin, index);
    CalculateDestroyBall(index);
    if (IsWapeBallById(ball->Id())) AdjustBallWeights(ball->ColorType());
    return true;
}

void GameBase::CalculateDestroyBall(int index) {
    _triggerBall = GetBallBaseByIndex(index);
    ElemInfoDic.clear();
    _targetBallList.clear();
    CalculateBallSkill(*_triggerBall, _ballSkill);
    AddTargetBall(index);
}

// What a skill or a match wipes

void GameBase::CalculateBallSkill(BallBase& ball, SkillType skill) {
    if (skill == SkillType::RemoveColor) {
        CalculateColorSkill(ball);
    } else if (!Neighbours::skills().UseSkill(ball, skill)) {
        CalculateNormalWipe(ball, skill);
    }
}

void GameBase::CalculateNormalWipe(BallBase& ball, SkillType skill) {
    const int key = ball.GetBallOffset();
    const EColorType color = ball.ColorType();
    OrderedSet<int> group;
    DestroyBallsArray(*this, ball, color, group);
    const WipeRecord record = NewWipeRecord(ball, SkillType::None);
    const WipeRecord* known = ElemInfoDic.Find(key);
    const WipeRecord before = known ? *known : nullptr;

    if (!IsFairyHit(skill) && group.size() < LeastMatch) {
        if (key == TriggerIndex()) return;  // the shot stays
        const int result = ball.IsWiped() ? Eliminated : ball.OnEliminateBall();
        if (result == Eliminated) {
            ball.TriggerSkill();
            AddWipeBall(ball, SkillType::None);
        }
        if (result >= 0) record->AddHit(key, result);
        if (!AddElemInfoDic(record)) AddHits(*ElemInfoDic.at(key), *record);
        return;
    }

    AddElemInfoDic(record);
    for (int id : group) {
        BallBase* member = GetBallBaseByBallId(id);
        if (!member || IsWapeBallById(id) || member->BubbleType() == BubbleType::RotateMapBall) continue;
        const int result = member->OnSuccessionEliminate(color);
        if (result < 0) continue;
        if (result == Eliminated) AddWipeBall(*member, skill);
        record->AddHit(member->Index(), result);
    }
    if (!before) return;
    if (skill == SkillType::NebulaFairy) {
        ElemInfoDic[key] = *before + *record;
    } else {
        AddHits(*before, *record);
    }
}

void GameBase::CalculateColorSkill(BallBase& ball) {
    std::vector<Hex> cells{ball.BallHex()};
    if (_removeColor != EColorType::None) {
        for (int index : GetScreenAllBallList()) {
            const BallBase& other = *GetBallBaseByIndex(index);
            if (!other.IsCloseSwitchEle() && other.IsMatchColor(_removeColor)) cells.push_back(other.BallHex());
        }
    }
    AddWipeBallList(NewWipeRecord(ball, SkillType::RemoveColor), cells);
}

EColorType GameBase::RandomWipeScreenColor() const {
    EColorType best = EColorType::None;
    size_t most = 0;
    for (const auto& [color, cells] : _curScreenInfo.ColorCanWipe()) {
        if (cells.size() <= most) continue;
        most = cells.size();
        best = color;
    }
    return best;
}

WipeRecord GameBase::NewWipeRecord(const BallBase& ball, SkillType skill) const {
    auto record = std::make_shared<ElementBallInfo>();
    record->TrigBallKey = ball.GetBallOffset();
    record->TrigBallId = ball.Id();
    record->TrigSkill = skill;
    record->SkillRound = _skillRound;
    return record;
}

bool GameBase::AddElemInfoDic(const WipeRecord& record) {
    return ElemInfoDic.insert({record->TrigBallKey, record}).second;
}

void GameBase::AddWipeBallList(const WipeRecord& record, const std::vector<Hex>& cells) {
    OrderedSet<int> fires;
    for (const Hex& cell : cells) {
        const int index = ConvertCoord::HexToOffset(cell);
        // A skill hits the firefly, not the shot in its cell.
        BallBase* ball =
            record->TrigSkill == SkillType::None ? GetBallBaseByIndex(index) : GetBallNoCacheByIndex(index);
        if (!ball || ball->BubbleType() == BubbleType::RotateMapBall) continue;
        const int result = ball->IsWiped() ? Eliminated : ball->OnEliminateBall();
        LogGame("AddWipeBallList: offSet={} {} {} {} {}", index, ball->Id(), result, int(ball->BallSkill()),
                int(record->TrigSkill));
        if (result < 0) continue;
        if (result == Eliminated) {
            if (ball->IsSkillBall()) fires.insert(ball->Id());
            AddWipeBall(*ball, record->TrigSkill);
        }
        record->AddHit(index, result);
    }
    if (const WipeRecord* known = ElemInfoDic.Find(record->TrigBallKey)) {
        if ((*known)->TrigSkill == record->TrigSkill) return AddHits(**known, *record);
        ElemInfoDic[record->TrigBallKey] = *record + **known;
    } else {
        AddElemInfoDic(record);
    }
    for (int id : fires) {
        LogGame("TriggerSkill: {}", id);
        GetMadeBall(id)->TriggerSkill();
    }
}

void GameBase::AddWipeBallByRay(const std::vector<int>& cells) {
    InitRoundData();
    if (cells.empty()) {
        GameRoundEndInitia();
        return;
    }
    Statistics.SetUseSkill(_ballSkill);
    auto record = std::make_shared<ElementBallInfo>();
    record->TrigSkill = SkillType::LineLaser;
    record->SkillRound = _skillRound;
    AddTargetBall(record->TrigBallKey);
    std::vector<Hex> crossed;
    for (int index : cells) crossed.push_back(ConvertCoord::QoffsetToHex(index));
    AddWipeBallList(record, crossed);
    StayOverToWipe();
}

void GameBase::AddTargetBall(int index) {
    if (std::find(_targetBallList.begin(), _targetBallList.end(), index) == _targetBallList.end()) {
        _targetBallList.push_back(index);
    }
}

void GameBase::TargetBallWipe() {
    const std::vector<int> cells = _targetBallList;
    for (int index : cells) EnumEventIntParam::Dispatch(EventDefine::WipeBallList, index);
}

// The hit

void GameBase::CrashRing() {
    if (!_triggerBall) return;
    for (int index : ConvertCoord::Neighbors(_triggerBall->Index())) {
        if (BallBase* ball = GetBallBaseByIndex(index)) ball->OnCrash(*_triggerBall);
    }
}

void GameBase::OnCrashSkill() {
    if (!_matchInfo) return;
    const OrderedSet<int> fires = _matchInfo->CrashWipeBalls;
    for (int id : fires) {
        if (BallBase* ball = GetBallBaseByBallId(id)) ball->TriggerSkill();
    }
}

void GameBase::BallFlyTouch() {
    LogGame("CrashBall begin!!");
    CrashRing();
    OnCrashSkill();
    if (_matchInfo && !_matchInfo->ActionBalls.empty()) {
        EnumEvent::Dispatch(EventDefine::GameEventCrash);
        TakeOffElements(_matchInfo->ActionBalls);
        _matchInfo->ClearCrash();
    }
    LogGame("CrashBall end!!");
    StayOverToWipe();
    if (!_cacheBall) return;
    const int index = GetCacheBallIndex();
    if (!IsWapeBallById(_cacheBall->Id())) DicRemoveBall(_cacheBall->Id());
    _cacheBall = nullptr;
    _cacheIndex = -1;
    if (BallBase* host = GetBallBaseByIndex(index)) host->RemoveFogShellElem();
    EnumEventIntParam::Dispatch(EventDefine::EmptyBallWipe, index);
}

void GameBase::StayOverToWipe() {
    WipeNeighbor();
    FreedAllFetters();
    TargetBallWipe();
}

void GameBase::FlyBallTouchBottom() {
    InitRoundData();
    Neighbours::launcher().DequeueBaby();
    GameRoundEndInitia();
    DispatchEnergyUpdate();
}

void GameBase::WipeNeighbor() {
    OrderedSet<int> served;
    for (int id : _wipeBallId) {
        BallBase& wiped = *GetMadeBall(id);
        for (int index : ConvertCoord::Neighbors(wiped.Index())) {
            BallBase* ball = GetBallBaseByIndex(index);
            if (ball && !served.contains(index) && ball->OnWipeNeighBallElem(wiped)) served.insert(index);
        }
    }
}

// Locks and chains

void GameBase::AddUnlockDic(int index, const std::vector<int>& directions) {
    _unlockDic.insert({index, directions});
}

void GameBase::FreedAllFetters() {
    for (const auto& [lock, directions] : _unlockDic) FreedBallFetters(lock, directions);
    _unlockDic.clear();
}

void GameBase::FreedBallFetters(int lock, const std::vector<int>& directions) {
    ElementBallInfo freed;
    for (int direction : directions) {
        int index = ConvertCoord::Neighbors(lock)[size_t(direction)];
        while (BallBase* ball = GetBallBaseByIndex(index)) {
            const ElementBase* fetters = ball->GetElementFetters();
            if (!fetters) break;
            freed.AddHit(index, fetters->ElemId());
            ball->RemoveFettersEle();
            if (fetters->Fetters() == FettersType::End) break;
            index = ConvertCoord::Neighbors(index)[size_t(direction)];
        }
    }
    if (freed.WipeMap.empty()) return;
    freed.TrigBallKey = lock;
    freed.SkillRound = _skillRound;
    if (const WipeRecord* known = ElemInfoDic.Find(lock)) return AddHits(**known, freed);
    AddElemInfoDic(std::make_shared<ElementBallInfo>(std::move(freed)));
}
