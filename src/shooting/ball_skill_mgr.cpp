#include "shooting/ball_skill_mgr.h"

#include <algorithm>
#include <cmath>

#include "board/grid/convert_coord.h"
#include "board/model.h"
#include "board/time_define.h"

namespace {

using namespace ColorSkills;
using Cells = std::vector<Hex>;

void Append(Cells& cells, const Cells& more) {
    cells.insert(cells.end(), more.begin(), more.end());
}

Cells Alone(const Hex& cell) {
    return {cell};
}
template <int Radius>
Cells Circle(const Hex& cell) {
    return cell.GetSpiralRing(Radius);
}
template <int Rows>
Cells UpBand(const Hex& cell) {
    return cell.GetUpColHexs(Rows, BallSkillMgr::GetRotateMapDir());
}
template <int Rows>
Cells WholeRows(const Hex& cell) {
    return cell.GetRowHexs(Rows, BallSkillMgr::GetRotateMapDir());
}
Cells ThreeBands(const Hex& cell) {
    Cells cells = UpBand<8>(cell);
    Append(cells, UpBand<8>(cell.Neighbor(0)));
    Append(cells, UpBand<8>(cell.Neighbor(3)));
    return cells;
}
Cells WideBand(const Hex& cell) {  // plus the columns above the two cells below, excluding those cells
    Cells cells = UpBand<8>(cell);
    for (int direction : {4, 5}) {
        const Hex below = cell.Neighbor(direction);
        Cells band = UpBand<8>(below);
        std::erase(band, below);
        Append(cells, band);
    }
    return cells;
}
Cells RowAndBand(const Hex& cell) {
    Cells cells = WholeRows<1>(cell);
    Append(cells, WideBand(cell));
    return cells;
}
Cells Whirlwind(const Hex& cell) {
    return InfoOf(Model().Level().gameMold).hasRows ? WholeRows<11>(cell) : Circle<7>(cell);
}
Cells ShortRow(const Hex& cell) {
    return cell.GetOneShortRowHexs(2);
}
Cells ShortCol(const Hex& cell) {
    return cell.GetShortColHexs(2);
}

constexpr SkillType Itself = SkillType(-1);
constexpr int CombinedFairies = 2;

// A skill's area, the skill stored in its wipe record, and the skill of the fairies it releases.
struct Shape {
    SkillType skill;
    Cells (*cells)(const Hex&);
    SkillType record = Itself, fairies = SkillType::None;
};
constexpr Shape Shapes[] = {
    {Red, Circle<2>},
    {Green, UpBand<8>},
    {Red | Green, ThreeBands},
    {Orange, WholeRows<1>},
    {Red | Orange, WholeRows<3>},
    {Green | Orange, RowAndBand},
    {Red | Green | Orange, WholeRows<5>},
    {Blue, Circle<1>, SkillType::TwoCircle, SkillType::OneArea},
    {Red | Blue, Circle<2>, SkillType::ThreeCircle, SkillType::TwoCircle},
    {Green | Blue, WideBand, Itself, SkillType::ShortCol},
    {Red | Green | Blue, WholeRows<5>},
    {Orange | Blue, WholeRows<2>, Itself, SkillType::ShortRow},
    {Red | Orange | Blue, WholeRows<5>},
    {Green | Orange | Blue, WholeRows<5>},
    {AllColors, Whirlwind},
    {SkillType::TwoCircle, Circle<1>},
    {SkillType::OneArea, Alone},
    {SkillType::ShortRow, ShortRow},
    {SkillType::ShortCol, ShortCol},
    {SkillType::FourSkill, Whirlwind},
    {SkillType::WishBottleSkill, Alone, SkillType::None},
    {SkillType::Dyeing, Alone},
    {SkillType::Variant, Alone},
    {SkillType::BlackHole, Circle<2>},
    {SkillType::Boom2r, Circle<1>},
};

const Shape* FindShape(SkillType skill) {
    const auto shape =
        std::find_if(std::begin(Shapes), std::end(Shapes), [&](const Shape& shape) { return shape.skill == skill; });
    return shape == std::end(Shapes) ? nullptr : shape;
}

// Removes duplicates, keeping the last occurrence.
void RemoveEqualHex(Cells& cells) {
    OrderedSet<int> seen;
    Cells kept;
    for (size_t i = cells.size(); i-- > 0;) {
        if (seen.insert(ConvertCoord::HexToOffset(cells[i])).second) kept.push_back(cells[i]);
    }
    std::reverse(kept.begin(), kept.end());
    cells = std::move(kept);
}

// A skill's wipe timing, and the effect and icon of a ball armed with it.
struct Pace {
    SkillType skill;
    float wait, beginWait;
    const char *effect, *icon = "";
};
constexpr Pace Paces[] = {
    {Red, 0, 0.28f, "FX_Skill_BombBall_Loop", "icon_50002"},
    {Green, 0.04f, 0.45f, "FX_Skill_WindmillBall_Loop", "icon_50003"},
    {Red | Green, 0.04f, 0.45f, "FX_Skill_RedGreenBall_Loop", "icon_50008"},
    {Orange, 0.04f, 0.2f, "FX_Skill_CanBall_Loop", "icon_50001"},
    {Red | Orange, 0.04f, 0.2f, "FX_Skill_RedOrangeBall_Loop", "icon_50009"},
    {Green | Orange, 0.04f, 0.4f, "FX_Skill_OrangeGreenBall_Loop", "icon_50010"},
    {Red | Green | Orange, 0, 0.5f, "FX_Skill_PurpleBall_Loop", "icon_50011"},
    {Blue, 0.1f, 0, "FX_Skill_TopBall_Loop", "icon_50004"},
    {Red | Blue, 0.1f, 0, "FX_Skill_BlueRedBall_Loop", "icon_50005"},
    {Green | Blue, 0.04f, 0.45f, "FX_Skill_BlueGreenBall_Loop", "icon_50006"},
    {Red | Green | Blue, 0, 0.5f, "FX_Skill_PurpleBall_Loop", "icon_50011"},
    {Orange | Blue, 0.1f, 0, "FX_Skill_BlueOrangeBall_Loop", "icon_50007"},
    {Red | Orange | Blue, 0, 0.5f, "FX_Skill_PurpleBall_Loop", "icon_50011"},
    {Green | Orange | Blue, 0, 0.5f, "FX_Skill_PurpleBall_Loop", "icon_50011"},
    {AllColors, 0, 1.7f, "FX_Skill_PineappleBall_Loop", "icon_50012"},
    {SkillType::TwoCircle, 0, 0.1f, ""},
    {SkillType::LineLaser, 0, 0, "FX_Skill_RocketBall_Loop"},
    {SkillType::RemoveColor, 0.1f, 0, "FX_Skill_RainbowBall_Loop"},
    {SkillType::ShortCol, 0.1f, 0.4f, ""},
    {SkillType::FourSkill, 0, 1.7f, "FX_Skill_PineappleBall_Loop", "icon_50012"},
};

Pace FindPace(SkillType skill) {
    for (const Pace& pace : Paces) {
        if (pace.skill == skill) return pace;
    }
    return {skill, skill == SkillType::None ? TimeDefine::Now.NormalWipeSpeed : 0.1f, 0, ""};
}

}  // namespace

int BallSkillMgr::GetRotateMapDir() {
    const int steps = int(std::floor((GetRotateMapAngle(Model()) + 30) / 60)) % 6;
    return steps == 0 ? 0 : 6 - steps;
}

std::vector<Hex> BallSkillMgr::SkillCells(const Hex& target, SkillType skill) {
    const Shape* shape = FindShape(skill);
    return shape ? shape->cells(target) : Alone(target);
}

std::vector<Hex> BallSkillMgr::CalculateSkillAimBall(const Hex& target, SkillType skill) {
    if (skill == SkillType::ShortCol) return ShortRow(target);
    const bool armed = int(skill) <= int(AllColors) || skill == SkillType::FourSkill;
    return armed ? SkillCells(target, skill) : Alone(target);
}

bool BallSkillMgr::UseSkill(BallBase& ball, SkillType skill) {
    if (skill == SkillType::CreateNebulaFairy) {
        UseNebulSkill(ball);
    } else if (const Shape* shape = FindShape(skill)) {
        const SkillType bears = shape->record == Itself ? skill : shape->record;
        const WipeRecord record = WipeBallHex(ball, bears, shape->cells(ball.BallHex()));
        if (shape->fairies != SkillType::None) CreatFairySkill(CombinedFairies, shape->fairies, *record);
    } else {
        return false;
    }
    return true;
}

// Returns the stored record, which may have been merged with an earlier wipe.
WipeRecord BallSkillMgr::WipeBallHex(BallBase& ball, SkillType skill, std::vector<Hex> cells) {
    RemoveEqualHex(cells);
    const WipeRecord record = Model().NewWipeRecord(ball, skill);
    Model().AddWipeBallList(record, cells);
    return Model().ElemInfoDic.at(record->TrigBallKey);
}

void BallSkillMgr::CreatFairySkill(int fairies, SkillType skill, ElementBallInfo& record) {
    BallBase* from = nullptr;
    if (record.TrigBallId < 0) {
        from = Model().GetBallBaseByIndex(record.TrigBallKey);
    } else {
        from = Model().GetWipeBallById(record.TrigBallId);
        if (!from) from = Model().GetBallBaseByBallId(record.TrigBallId);
        LogGame("from ball: {}  {}", record.TrigBallId, !from);
    }
    LogGame("CreatFairySkill ball: {} {} {}", record.TrigBallId, record.TrigBallKey, !from);
    for (int i = 0; i < fairies; i++) {
        record.TrigFairy.push_back(
            Model().AddFairyToList(std::make_shared<FairySkill>(skill, from), record.SkillRound));
    }
}

void BallSkillMgr::FairyBallSkill(int fairies, BallBase& ball, SkillType skill) {
    const WipeRecord* known = Model().ElemInfoDic.Find(ball.GetBallOffset());
    const WipeRecord record = known ? *known : WipeBallHex(ball, SkillType::None, {ball.BallHex()});
    CreatFairySkill(fairies, skill, *record);
}

void BallSkillMgr::RadialBallSkill(BallBase& ball, int direction) {
    Cells cells;
    for (int step = 0; step <= 10; step++) cells.push_back(ball.BallHex().Neighbor(direction, step));
    WipeBallHex(ball, SkillType::Radial, cells);
}

void BallSkillMgr::CalculateFistBoxBall(BallBase& ball, int energy) {
    const int rows = energy == 1 ? 3 : energy == 2 ? 4 : 5;
    WipeBallHex(ball, SkillType::FistBox, ball.BallHex().GetUpColHexs(rows, GetRotateMapDir()));
}

void BallSkillMgr::UseNebulSkill1(BallBase& ball, SkillType skill) {
    Cells cells{ball.BallHex()};
    for (int index : ConvertCoord::Neighbors(ball.Index())) {
        const BallBase* next = Model().GetBallBaseByIndex(index);
        if (next && !next->IsWiped()) cells.push_back(next->BallHex());
    }
    WipeBallHex(ball, skill, cells);
    FairyBallSkill(int(cells.size()) - 1, ball, SkillType::FairySkill);
}

// One fairy for each neighbour.
void BallSkillMgr::UseNebulSkill(BallBase& ball) {
    std::vector<BallBase*> targets;
    for (int index : ConvertCoord::Neighbors(ball.Index())) {
        BallBase* next = Model().GetBallBaseByIndex(index);
        if (next && next->BubbleState() == BubbleState::None && next->FairyAimType() >= 0) targets.push_back(next);
    }
    const WipeRecord record = Model().NewWipeRecord(ball, SkillType::CreateNebulaFairy);
    Model().AddWipeBallList(record, {ball.BallHex()});
    WipeRecord& stored = Model().ElemInfoDic.at(ball.Index());
    stored = *stored + *record;
    if (targets.empty()) return;
    const size_t first = stored->TrigFairy.size();
    CreatFairySkill(int(targets.size()), SkillType::NebulaFairy, *stored);
    for (size_t i = 0; i < targets.size(); i++) {
        Model().GetFairyByIndex(stored->SkillRound, stored->TrigFairy[first + i])->SetTrigBall(targets[i]);
    }
}

float BallSkillMgr::GetWipeWaitTime(SkillType skill) {
    return FindPace(skill).wait;
}
float BallSkillMgr::GetWipeBeginWaitTime(SkillType skill) {
    return FindPace(skill).beginWait;
}
std::string BallSkillMgr::GetSkillBallIndex(SkillType skill) {
    return FindPace(skill).effect;
}

std::string BallSkillMgr::GetSkillBallSprite(SkillType skill) {
    return FindPace(skill).icon;
}
