#include "shooting/ball_skill_mgr.h"

#include <algorithm>
#include <cmath>

#include "board/convert_coord.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "board/time_define.h"

namespace {

GameBase& Model() {
    return GameTypeMgr::Instance().GameModel();
}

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
Cells WideBand(const Hex& cell) {  // with the bands of the two cells below, without those cells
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
    return Model().Level().gameMold == GameType::RotateMap ? Circle<7>(cell) : WholeRows<11>(cell);
}
Cells ShortRow(const Hex& cell) {
    return cell.GetOneShortRowHexs(2);
}
Cells ShortCol(const Hex& cell) {
    return cell.GetShortColHexs(2);
}

constexpr SkillType Itself = SkillType(-1);
constexpr int CombinedFairies = 2;

// A skill's cells, the skill that its record bears, and the skill of the fairies it sends.
struct Shape {
    int skill;
    Cells (*cells)(const Hex&);
    SkillType record = Itself, fairies = SkillType::None;
};
constexpr Shape Shapes[] = {
    {1, Circle<2>},  // red
    {2, UpBand<8>},  // green
    {3, ThreeBands},
    {4, WholeRows<1>},  // orange
    {5, WholeRows<3>},
    {6, RowAndBand},
    {7, WholeRows<5>},
    {8, Circle<1>, SkillType::TwoCircle, SkillType::OneArea},  // blue
    {9, Circle<2>, SkillType::ThreeCircle, SkillType::TwoCircle},
    {10, WideBand, Itself, SkillType::ShortCol},
    {11, WholeRows<5>},
    {12, WholeRows<2>, Itself, SkillType::ShortRow},
    {13, WholeRows<5>},
    {14, WholeRows<5>},
    {15, Whirlwind},
    {int(SkillType::TwoCircle), Circle<1>},
    {int(SkillType::OneArea), Alone},
    {int(SkillType::ShortRow), ShortRow},
    {int(SkillType::ShortCol), ShortCol},
    {int(SkillType::FourSkill), Whirlwind},
    {int(SkillType::WishBottleSkill), Alone, SkillType::None},
    {int(SkillType::Dyeing), Alone},
    {int(SkillType::Variant), Alone},
    {int(SkillType::BlackHole), Circle<2>},
    {int(SkillType::Boom2r), Circle<1>},
};

const Shape* FindShape(SkillType skill) {
    const auto shape = std::find_if(std::begin(Shapes), std::end(Shapes),
                                    [&](const Shape& shape) { return shape.skill == int(skill); });
    return shape == std::end(Shapes) ? nullptr : shape;
}

Cells FistBoxCells(const BallBase& ball) {
    switch (ball.Charge()) {
        case 1:
            return UpBand<3>(ball.BallHex());
        case 2:
            return UpBand<4>(ball.BallHex());
        default:
            return UpBand<5>(ball.BallHex());
    }
}

// Of a cell that comes more than once, the last one stays.
void RemoveEqualHex(Cells& cells) {
    OrderedSet<int> seen;
    Cells kept;
    for (size_t i = cells.size(); i-- > 0;) {
        if (seen.insert(ConvertCoord::HexToOffset(cells[i])).second) kept.push_back(cells[i]);
    }
    std::reverse(kept.begin(), kept.end());
    cells = std::move(kept);
}

// How the wipe of a colour skill goes on, and how the ball looks that carries it.
struct Look {
    int skill;
    float wait, beginWait;
    const char* effect;
};
constexpr Look Looks[] = {
    {1, 0, 0.28f, "FX_Skill_BombBall_Loop"},
    {2, 0.04f, 0.45f, "FX_Skill_WindmillBall_Loop"},
    {3, 0.04f, 0.45f, "FX_Skill_RedGreenBall_Loop"},
    {4, 0.04f, 0.2f, "FX_Skill_CanBall_Loop"},
    {5, 0.04f, 0.2f, "FX_Skill_RedOrangeBall_Loop"},
    {6, 0.04f, 0.4f, "FX_Skill_OrangeGreenBall_Loop"},
    {7, 0, 0.5f, "FX_Skill_PurpleBall_Loop"},
    {8, 0.1f, 0, "FX_Skill_TopBall_Loop"},
    {9, 0.1f, 0, "FX_Skill_BlueRedBall_Loop"},
    {10, 0.04f, 0.45f, "FX_Skill_BlueGreenBall_Loop"},
    {11, 0, 0.5f, "FX_Skill_PurpleBall_Loop"},
    {12, 0.1f, 0, "FX_Skill_BlueOrangeBall_Loop"},
    {13, 0, 0.5f, "FX_Skill_PurpleBall_Loop"},
    {14, 0, 0.5f, "FX_Skill_PurpleBall_Loop"},
    {15, 0, 1.7f, "FX_Skill_PineappleBall_Loop"},
    {int(SkillType::TwoCircle), 0, 0.1f, ""},
    {int(SkillType::LineLaser), 0, 0, "FX_Skill_RocketBall_Loop"},
    {int(SkillType::RemoveColor), 0.1f, 0, "FX_Skill_RainbowBall_Loop"},
    {int(SkillType::ShortCol), 0.1f, 0.4f, ""},
    {int(SkillType::FourSkill), 0, 1.7f, "FX_Skill_PineappleBall_Loop"},
};

Look FindLook(SkillType skill) {
    for (const Look& look : Looks) {
        if (look.skill == int(skill)) return look;
    }
    return {int(skill), skill == SkillType::None ? BoardTimes.NormalWipeSpeed : 0.1f, 0, ""};
}

}  // namespace

int BallSkillMgr::GetRotateMapDir() {
    const int steps = int(std::floor((Model().GetRotateMapAngle() + 30) / 60)) % 6;
    return steps == 0 ? 0 : 6 - steps;
}

std::vector<Hex> BallSkillMgr::SkillCells(const Hex& target, SkillType skill) {
    const Shape* shape = FindShape(skill);
    return shape ? shape->cells(target) : Alone(target);
}

std::vector<Hex> BallSkillMgr::CalculateSkillAimBall(const Hex& target, SkillType skill) {
    if (skill == SkillType::ShortCol) return ShortRow(target);
    const bool armed = int(skill) <= 15 || skill == SkillType::FourSkill;
    return armed ? SkillCells(target, skill) : Alone(target);
}

bool BallSkillMgr::UseSkill(BallBase& ball, SkillType skill) {
    if (skill == SkillType::CreateNebulaFairy) {
        UseNebulSkill(ball);
    } else if (skill == SkillType::FistBox) {
        WipeBallHex(ball, skill, FistBoxCells(ball));
    } else if (const Shape* shape = FindShape(skill)) {
        const SkillType bears = shape->record == Itself ? skill : shape->record;
        const WipeRecord record = WipeBallHex(ball, bears, shape->cells(ball.BallHex()));
        if (shape->fairies != SkillType::None) CreatFairySkill(CombinedFairies, shape->fairies, *record);
    } else {
        return false;
    }
    return true;
}

// Answers the record that will be played, which may hold more than this wipe.
WipeRecord BallSkillMgr::WipeBallHex(BallBase& ball, SkillType skill, std::vector<Hex> cells) {
    RemoveEqualHex(cells);
    const WipeRecord record = Model().NewWipeRecord(ball, skill);
    Model().AddWipeBallList(record, cells);
    return Model().ElemInfoDic.at(record->TrigBallKey);
}

void BallSkillMgr::CreatFairySkill(int fairies, SkillType skill, ElementBallInfo& record) {
    BallBase* from =
        record.TrigBallId < 0 ? Model().GetBallBaseByIndex(record.TrigBallKey) : Model().GetMadeBall(record.TrigBallId);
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
    for (int step = 0; step <= 10; step++) cells.push_back(ball.BallHex() + Hex::Direction(direction) * step);
    WipeBallHex(ball, SkillType::Radial, cells);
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
    const size_t first = stored->TrigFairy.size();
    CreatFairySkill(int(targets.size()), SkillType::NebulaFairy, *stored);
    for (size_t i = 0; i < targets.size(); i++) {
        Model().GetFairyByIndex(stored->SkillRound, stored->TrigFairy[first + i])->SetTrigBall(targets[i]);
    }
}

float BallSkillMgr::GetWipeWaitTime(SkillType skill) {
    return FindLook(skill).wait;
}
float BallSkillMgr::GetWipeBeginWaitTime(SkillType skill) {
    return FindLook(skill).beginWait;
}
std::string BallSkillMgr::GetSkillBallIndex(SkillType skill) {
    return FindLook(skill).effect;
}
