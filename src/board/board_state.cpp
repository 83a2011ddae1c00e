// Building the board, keeping its lists in step, and what is on screen.
#include <algorithm>

#include "board/ball_kinds.h"
#include "board/board_hosts.h"
#include "board/convert_coord.h"
#include "board/game_base.h"
#include "core/event_bus.h"
#include "engine/base/log.h"
#include "engine/base/random.h"

namespace {

constexpr int LastCell = 9999;  // no level is as deep

std::array<GameMolds::Maker, 5>& Makers() {
    static std::array<GameMolds::Maker, 5> makers{};
    return makers;
}

// Their colours are only borrowed.
bool HasOwnColor(const BallBase& ball) {
    return ball.BubbleType() != BubbleType::RoundRandom && ball.BubbleType() != BubbleType::MirrorBall;
}

}  // namespace

BoardHosts& Hosts() {
    static BoardHosts hosts;
    return hosts;
}

void GameMolds::Register(GameType type, Maker maker) {
    Makers().at(size_t(type)) = maker;
}
std::unique_ptr<GameBase> GameMolds::Make(const LevelConf& level) {
    const size_t type = size_t(level.gameMold);
    return type < Makers().size() && Makers()[type] ? Makers()[type](level) : nullptr;
}

GameBase::GameBase(const LevelConf& level) : _level(std::make_shared<const LevelConf>(level)) {
    ConvertCoord::SetColumns(level.gameMold == GameType::RotateMap ? 17 : 11);
    Hosts().launcher().Clear();
}

GameBase::GameBase(const GameBase& other)
    : Object(other),
      BoardBalls(other),
      LauncherColors(other),
      ColorEnergy(other),
      EndRoundEvent(other.EndRoundEvent),
      ElemInfoDic(other.ElemInfoDic),
      Statistics(other.Statistics),
      AllBallNum(other.AllBallNum),
      TomatoNum(other.TomatoNum),
      _level(other._level),
      _maxProgress(other._maxProgress),
      _gameRound(other._gameRound),
      _curMinRow(other._curMinRow),
      _curMaxRow(other._curMaxRow),
      _curMinIndex(other._curMinIndex),
      _curMaxIndex(other._curMaxIndex),
      _curMaxOffset(other._curMaxOffset),
      _wipeBallId(other._wipeBallId),
      _dropBalls(other._dropBalls),
      _standbyBalls(other._standbyBalls),
      _ballSkill(other._ballSkill),
      _removeColor(other._removeColor),
      _curScreenInfo(other._curScreenInfo),
      _initiaBalls(other._initiaBalls),
      _roundEndSkillBalls(other._roundEndSkillBalls),
      _mirrorBallDic(other._mirrorBallDic),
      _fairyAimDic(other._fairyAimDic),
      _curScreenColor(other._curScreenColor),
      _guideIndexs(other._guideIndexs),
      _collectNum(other._collectNum),
      _dropNum(other._dropNum),
      _dropNumExButt(other._dropNumExButt),
      _skillWipeNum(other._skillWipeNum),
      _isInvalid(other._isInvalid) {}

GameBase::~GameBase() = default;

void GameBase::CleanData() {
    ClearBalls();
    ClearColors();
    ClearEnergy();
    Hosts().launcher().Clear();
    InitRoundData();
    ElemInfoDic.clear();
    for (auto& balls : _initiaBalls) balls.clear();
    _roundEndSkillBalls.clear();
    _mirrorBallDic.clear();
    _standbyBalls.clear();
    _gameRound = _curMaxOffset = 0;
    AllBallNum = TomatoNum = _collectNum = _dropNum = _dropNumExButt = _skillWipeNum = 0;
}

void GameBase::InitRoundData() {
    _dyeColorDic.clear();
    _variantBallDic.clear();
    _dropBalls.clear();
    _wipeBallId.clear();
    FairyList.clear();
    _removeColor = EColorType::None;
    _skillRound = 0;
}

// Making balls

void GameBase::InitAllBallData() {
    for (const BubbleConf& cell : Level().ChessList) {
        if (cell.Ids.empty()) continue;
        if (cell.Index < 0 || cell.Index > LastCell) {
            LogError("level {}: there is no cell {}", Level().Id, cell.Index);
            continue;
        }
        if (cell.Ids[0] == int(BubbleType::GuideIndex)) {
            AddGuideIndex(cell.Index);
            continue;
        }
        BallBase& ball = CreateNewBallData(cell.Ids, cell.Index);
        PlaceLevelBall(cell.Index, ball);
        AddBallsDic(cell.Index, ball);
    }
    InitBallsDic();
}

void GameBase::PlaceLevelBall(int index, BallBase& ball) {
    ball.SetBallOffset(index);  // first: a random ball chooses its colour there
    AllBallNum += ball.BubbleType() == BubbleType::Rezoru;
    TomatoNum += ball.ConfigId() == PlainBallId(EColorType::Red);
}

BallBase& GameBase::CreateNewBallData(std::span<const int> ids, int index) {
    const BallConfMgr& registry = BallConfMgr::Instance();
    const BallConfig* config = registry.GetBallConfig(ids[0]);
    const bool gift = config && config->ClassType == BubbleType::GiftBall;
    if (gift) config = registry.GetBallConfig(Level().GiftBallRandom(index));
    std::unique_ptr<BallBase> made = config ? BallKinds::MakeBall(config->ClassType) : nullptr;
    if (!made) {
        config = registry.GetBallConfig(BallConfig::DefaultBall);
        made = BallKinds::MakeBall(BubbleType::StartRandom);
    }
    made->SetBallConfig(*config);
    BallBase& ball = Keep(std::move(made));
    for (int id : ids.subspan(1)) {
        if (auto element = CreateElementData(id)) ball.AddElementList(std::move(element));
    }
    if (gift) ball.AddElementList(CreateElementData(BallConfig::RandGiftElementId));
    return ball;
}

std::unique_ptr<ElementBase> GameBase::CreateElementData(int id) {
    const BallConfig* config = BallConfMgr::Instance().GetBallConfig(id);
    if (!config) return nullptr;
    auto element = BallKinds::MakeElement(config->ClassType);
    element->SetElemConfig(*config);
    return element;
}

void GameBase::InitBallsDic() {
    InitWeightsDic();
    _fairyAimDic.clear();
    for (BubbleType type : Level().SpriteBallTypes) {
        if (type != BubbleType::None) _fairyAimDic[type] += 1000;
    }
    _curMaxOffset = GetMaxDicIndex();
    InitCurScreenBalls();
}

// Lists

void GameBase::ListBall(BallBase& ball) {
    if (ball.InitiaType() != InitiativeType::None) _initiaBalls[size_t(ball.InitiaType())].insert(ball.Id());
    if (ball.BubbleType() == BubbleType::MirrorBall) _mirrorBallDic.insert(ball.Id());
    if (IsRoundEndBall(ball.BubbleType())) _roundEndSkillBalls.insert(ball.Id());
    AddBallColor(ball);
}

void GameBase::UnlistBall(BallBase& ball) {
    RemoveBallColor(ball, ball.ColorType());
    RemoveBallColor(ball, ball.ViceColor());
    for (auto& balls : _initiaBalls) balls.erase(ball.Id());
    _roundEndSkillBalls.erase(ball.Id());
    _mirrorBallDic.erase(ball.Id());
}

void GameBase::AddBallColor(BallBase& ball) {
    if (!HasOwnColor(ball)) return;
    AddColor(ball.Id(), ball.ColorType());
    AddColor(ball.Id(), ball.ViceColor());
}

void GameBase::RemoveBallColor(BallBase& ball, EColorType color) {
    if (!HasOwnColor(ball) || RemoveColor(ball.Id(), color)) return;
    LogError("RemoveBallColor no find color bid ={}   {}  {}    {}", ball.Id(), int(color), GetSurplusColorNum(),
             Level().Id);
}

void GameBase::OnBallColorChange(const BallChangeColorParam& change) {
    BallBase* ball = GetBallBaseByIndex(change.Index);
    if (!ball || !HasOwnColor(*ball)) return;
    RemoveBallColor(*ball, change.OldColor);
    AddColor(ball->Id(), change.NewColor);
}

void GameBase::UpdateMirrorBallColor() {
    const EColorType color = Hosts().launcher().GetFirstBabyColor();
    if (color == EColorType::None) return;
    for (int id : _mirrorBallDic) {
        if (BallBase* ball = GetBallBaseByBallId(id)) ball->ChgBornColor(color);
    }
    InitCurScreenBalls();
}

bool GameBase::AddBallsDic(int index, BallBase& ball) {
    if (IsHaveBallInIndex(index)) return false;
    EnterBall(ball);
    MapCell(index, ball.Id());
    ListBall(ball);
    return true;
}

void GameBase::PlaceNewBall(int index, BallBase& ball) {
    ball.SetBallOffset(index);
    if (AddBallsDic(index, ball)) NewBallEvent(ball);
}

void GameBase::ReplaceBallsDic(int index, BallBase& ball) {
    ball.SetBallOffset(index);
    BallBase* old = GetBallNoCacheByIndex(index);
    if (!old) {
        AddBallsDic(index, ball);
        return;
    }
    LeaveBall(*old);
    EnterBall(ball);
    MapCell(index, ball.Id());
    ball.ReplaceElements(*old);
    UnlistBall(*old);
    ListBall(ball);
    old->RemoveGameDic();
}

void GameBase::ChgIndexMapId(int oldIndex, int id) {
    if (GetBallIdByIndex(oldIndex) == id) RemoveIndex(oldIndex);
    if (const BallBase* ball = GetBallBaseByBallId(id)) MapCell(ball->Index(), id);
}

// Armed skills

bool GameBase::HasPropSkill() const {
    return SkillProp(_ballSkill) != PropID::None;
}

bool GameBase::AddBallSkillState(SkillType skill) {
    if (HasPropSkill()) return false;
    _ballSkill = _ballSkill | skill;
    EnumEvent::Dispatch(EventDefine::GameUseSkill);
    Hosts().level->IsComAddSkillGuide(_ballSkill);
    return true;
}

bool GameBase::AddPropSkill(SkillType skill) {
    const PropID item = SkillProp(skill);
    if (_ballSkill != SkillType::None || item == PropID::None || Hosts().level->IsLock(item)) return false;
    _ballSkill = skill;
    EnumEvent::Dispatch(EventDefine::GameUseSkill);
    Hosts().level->IsComAddSkillGuide(_ballSkill);
    return true;
}

bool GameBase::RemovePropSkill() {
    if (!HasPropSkill()) return false;
    _ballSkill = SkillType::None;
    return true;
}

void GameBase::ConsumeSkillItem() {
    if (HasPropSkill() && !Hosts().level->PayItem(_ballSkill, SkillProp(_ballSkill))) _ballSkill = SkillType::None;
}

MatchInfo& GameBase::MatchInfo() {
    if (!_matchInfo) _matchInfo = std::make_unique<::MatchInfo>();
    return *_matchInfo;
}

// What is on screen

bool GameBase::IsEmpty(int index) const {
    const BallBase* ball = GetBallBaseByIndex(index);
    return !ball || ball->BubbleState() != BubbleState::None;
}

int GameBase::GetMaxBallIndex(bool ignoreShooter) const {
    if (OccupiedCells().empty()) return -1;
    const int shooter = ignoreShooter ? TriggerIndex() : -1;
    for (int index = GetMaxDicIndex(); index >= 0; index--) {
        const BallBase* ball = GetBallBaseByIndex(index);
        if (ball && index != shooter && ball->BubbleState() == BubbleState::None) return index;
    }
    return GetMaxDicIndex();
}

int GameBase::GetMaxIndexIgnoreTriBall() const {
    for (int index = GetMaxDicIndex(); index > 0; index--) {
        const int id = GetBallIdByIndex(index);
        if (id >= 0 && index != TriggerIndex() && !IsDropBallById(id) && !IsWapeBallById(id)) return index;
    }
    return 0;
}

void GameBase::InitCurMinMaxIndex() {
    const int row = ConvertCoord::Row(std::max(GetMaxBallIndex(true), 0));
    _curMinRow = std::max(row - ScreenRow, 0);
    _curMaxRow = std::max(row, ScreenRow - 1);
    _curMinIndex = ConvertCoord::GetOffsetCoord(0, _curMinRow);
    _curMaxIndex = ConvertCoord::GetColMaxOffset(_curMaxRow);
}

void GameBase::InitCurScreenBalls() {
    _curScreenInfo.Clear();
    InitCurMinMaxIndex();
    EachBall(_curMinIndex, _curMaxIndex, [&](BallBase& ball) {
        if (IsDropBallById(ball.Id()) || IsWapeBallById(ball.Id())) {
            LogWarning("Ball no clear: index = {} {}", ball.Id(), int(ball.BubbleState()));
        } else {
            _curScreenInfo.AddBall(ball);
        }
        return false;
    });
}

int GameBase::CalculateMeshPos() const {
    _curMaxOffset = GetMaxBallIndex(true);
    const int hidden = ConvertCoord::Row(std::max(_curMaxOffset, 0)) - ScreenRow;
    return std::max(hidden, -1);
}

bool GameBase::CurBallIsInScreen(int index) const {
    return ConvertCoord::Row(index) >= ConvertCoord::Row(std::max(_curMaxOffset, 0)) - ScreenRow;
}

std::vector<int> GameBase::GetScreenAllBallList() const {
    const int row = std::max(ConvertCoord::Row(GetMaxIndexIgnoreTriBall()) - ScreenRow, 0);
    std::vector<int> cells;
    for (int index = ConvertCoord::GetOffsetCoord(0, row); index <= GetMaxDicIndex(); index++) {
        const int id = GetBallIdByIndex(index);
        if (id >= 0 && !IsDropBallById(id) && !IsWapeBallById(id)) cells.push_back(index);
    }
    return cells;
}

template <class F>
void GameBase::EachScreenBall(F&& visit) const {
    const int row = std::max(ConvertCoord::Row(GetMaxDicIndex()) - ScreenRow, 0);
    EachBall(ConvertCoord::GetOffsetCoord(0, row), GetMaxDicIndex(), [&](BallBase& ball) {
        if (IsDropBallById(ball.Id()) || IsWapeBallById(ball.Id())) return false;
        return ball.BubbleType() != BubbleType::MirrorBall && visit(ball);
    });
}

std::vector<EColorType> GameBase::StatisticsScreenColor() const {
    std::vector<EColorType> colors;
    const auto add = [&](EColorType color) {
        if (color != EColorType::None && std::find(colors.begin(), colors.end(), color) == colors.end()) {
            colors.push_back(color);
        }
    };
    EachScreenBall([&](BallBase& ball) {
        add(ball.ColorType());
        add(ball.ViceColor());
        return colors.size() >= 4;
    });
    return colors;
}

bool GameBase::IsScreenAllBallColor(EColorType color) const {
    if (color == EColorType::None) return false;
    bool found = false, any = false;
    EachScreenBall([&](BallBase& ball) {
        any = any || ball.ColorType() != EColorType::None;
        found = ball.ColorType() == color || ball.ViceColor() == color;
        return found;
    });
    return found || !any;
}

// Colours by chance

EColorType GameBase::RandomOf(const std::vector<EColorType>& colors) {
    return colors[size_t(BoardRandom().Below(int(colors.size())))];
}

const std::vector<EColorType>& GameBase::GetTotolColors() const {
    return Level().TotolColors;
}

EColorType GameBase::GetRandomColor() const {
    std::vector<EColorType> colors;
    for (int id : _roundEndSkillBalls) {
        const BallBase* ball = GetBallBaseByBallId(id);
        if (!ball || ball->ColorType() == EColorType::None) continue;
        if (std::find(colors.begin(), colors.end(), ball->ColorType()) == colors.end())
            colors.push_back(ball->ColorType());
    }
    if (_roundEndSkillBalls.empty()) colors = GetTotolColors();
    if (colors.empty()) colors = {EColorType::Red, EColorType::Orange, EColorType::Blue, EColorType::Green};
    return RandomOf(colors);
}

EColorType GameBase::RandomCurScreenColor() const {
    return _curScreenColor.empty() ? GetRandomColor() : RandomOf(_curScreenColor);
}

EColorType GameBase::RandomColor(EColorType exclude) const {
    if (_curScreenColor.empty() || exclude == EColorType::None) return GetRandomColor();
    std::vector<EColorType> colors = _curScreenColor;
    if (colors.size() > 1) std::erase(colors, exclude);
    return RandomOf(colors);
}

EColorType GameBase::RandomExistColor() const {
    const std::vector<EColorType> colors = BoardColors();
    return colors.empty() ? GetRandomColor() : RandomOf(colors);
}

EColorType GameBase::RandomScreenBallExistColor() const {
    const std::vector<EColorType> colors =
        GetSurplusColorNum() > 0 ? StatisticsScreenColor() : std::vector<EColorType>();
    return colors.empty() ? GetRandomColor() : RandomOf(colors);
}

bool GameBase::IsRoundRandomBallsColor(EColorType color) const {
    bool any = false;
    for (int id : _roundEndSkillBalls) {
        const BallBase* ball = GetBallBaseByBallId(id);
        if (ball && ball->ColorType() == color) return true;
        any = true;
    }
    return !any;
}

// Aiming

bool GameBase::IsBallAdjacent(int index) const {
    if (GetBallBaseByIndex(index)) return false;
    for (int neighbor : ConvertCoord::Neighbors(index)) {
        const BallBase* ball = GetBallBaseByIndex(neighbor);
        if (!ball || ball->BubbleType() == BubbleType::ReboundBall || ball->IsGhost()) continue;
        if (ball->BubbleType() != BubbleType::Empty || ball->IsParcelElement()) return true;
    }
    return false;
}

std::vector<Hex> GameBase::GetRemoveColorNeighbor(int index) const {
    std::vector<Hex> cells;
    for (int neighbor : ConvertCoord::Neighbors(index)) {
        const BallBase* ball = GetBallBaseByIndex(neighbor);
        if (ball && ball->ColorType() != EColorType::None && !ball->IsCloseSwitchEle() && !ball->IsGhost()) {
            cells.push_back(ball->BallHex());
        }
    }
    return cells;
}
