// Fairy rules: how the fairies released by wiped balls choose their targets and hit them.
#include <algorithm>

#include "board/game_base.h"
#include "board/game_type.h"
#include "board/roles.h"
#include "engine/base/random.h"

namespace {

// Removes a random cell from the list and returns it.
int Draw(std::vector<int>& cells) {
    const auto picked = cells.begin() + BoardRandom().Below(int(cells.size()));
    const int cell = *picked;
    cells.erase(picked);
    return cell;
}

// All lock kinds count as one for targeting.
BubbleType ReplaceElement(BubbleType type) {
    const bool lock =
        type == BubbleType::LineLock || type == BubbleType::Angle60Lock || type == BubbleType::Angle120Lock;
    return lock ? BubbleType::OneLock : type;
}

bool IsThreeAreaSkill(SkillType skill) {
    return !IsContainSkill(skill, SkillType::FairySkill | SkillType::NebulaFairy);
}

}  // namespace

int GameBase::AddFairyToList(std::shared_ptr<FairySkill> fairy, int round) {
    if (!fairy) return -1;
    assert(size_t(round) <= FairyList.size() && "fairy rounds are opened one after the other");
    if (size_t(round) >= FairyList.size()) FairyList.emplace_back();
    FairyList[size_t(round)].push_back(std::move(fairy));
    return int(FairyList[size_t(round)].size()) - 1;
}

FairySkill* GameBase::GetFairyByIndex(int round, int index) const {
    if (size_t(round) >= FairyList.size() || size_t(index) >= FairyList[size_t(round)].size()) return nullptr;
    return FairyList[size_t(round)][size_t(index)].get();
}

bool GameBase::IsFairyTarget(int index) const {
    if (_skillRound < 1 || size_t(_skillRound) >= FairyList.size()) return false;
    const auto& fairies = FairyList[size_t(_skillRound) - 1];
    return std::any_of(fairies.begin(), fairies.end(),
                       [&](const auto& fairy) { return fairy->TrigBall() && fairy->TrigBall()->Index() == index; });
}

bool GameBase::FairyRoundBegin() {
    _dropBalls.clear();
    if (size_t(_skillRound) >= FairyList.size() || FairyList[size_t(_skillRound)].empty()) return false;
    ElemInfoDic.clear();
    _targetBallList.clear();
    if (!CalculateFairy()) return false;
    StayOverToWipe();
    return true;
}

bool GameBase::CalculateFairy() {
    const int targets = _fairyAimDic.empty() ? SetFairyAimBall() : NeatenAimBall();
    const auto fairies = FairyList[size_t(_skillRound++)];
    for (const auto& fairy : fairies) {
        if (fairy->TrigBall()) CalculateBallSkill(*fairy->TrigBall(), fairy->CurSkill());
    }
    for (const auto& fairy : fairies) fairy->FairyFlyEvent();
    return targets > 0;
}

// Returns true if the fairy already had a target. It keeps that one, or ends up with no target if the ball has been
// wiped, dropped or carried off since.
bool GameBase::KeepsTarget(FairySkill& fairy, int& targets) const {
    if (!fairy.TrigBall()) return false;
    if (fairy.TrigBall()->BubbleState() != BubbleState::None) {
        fairy.FairyNoneTarget();
    } else {
        targets++;
    }
    return true;
}

int GameBase::SetFairyAimBall() {
    std::array<std::vector<int>, 2> choices;
    for (int index : GetScreenAllBallList()) {
        const int aim = GetBallBaseByIndex(index)->FairyAimType();
        if (aim >= 0) choices[aim == 1].push_back(index);
    }
    int targets = 0;
    for (const auto& fairy : FairyList[size_t(_skillRound)]) {
        if (KeepsTarget(*fairy, targets)) continue;
        size_t choice = choices[0].empty();
        if (!IsContainSkill(fairy->CurSkill(), SkillType::FairySkill)) {  // ignores target priority
            const int all = int(choices[0].size() + choices[1].size());
            if (all > 0) choice = size_t(BoardRandom().Below(all)) >= choices[0].size();
        }
        if (choices[choice].empty()) {
            fairy->FairyNoneTarget();
            continue;
        }
        fairy->SetTrigBall(GetBallBaseByIndex(Draw(choices[choice])));
        targets++;
    }
    return targets;
}

BubbleType GameBase::IsAimBubbleType(const BallBase& ball) const {
    const auto* chase = _fairyAimDic.contains(BubbleType::BossBall) ? dynamic_cast<const HasBoss*>(this) : nullptr;
    if (chase && chase->IsBossHarmBall(ball.Index())) return BubbleType::BossBall;
    const auto& elements = ball.ElementList();
    for (size_t i = elements.size(); i-- > 0;) {
        const BubbleType type = ReplaceElement(elements[i]->GetElementType());
        if (_fairyAimDic.contains(type)) return type;
    }
    return _fairyAimDic.contains(ball.BubbleType()) ? ball.BubbleType() : BubbleType::None;
}

void GameBase::InitFairyAimDic() {
    _fairyAimDic.clear();
    for (BubbleType type : Level().SpriteBallTypes) {
        if (type != BubbleType::None) _fairyAimDic[type] += 1000;
    }
}

void GameBase::InitFairyAimBallDic() {
    for (auto& [type, cells] : _fairyAimBallDic) cells.clear();
    _fairyAimAllBall.clear();
}

int GameBase::NeatenAimBall() {
    InitFairyAimBallDic();
    std::array<std::vector<int>, 2> choices;
    for (int index : GetScreenAllBallList()) {
        const BallBase& ball = *GetBallBaseByIndex(index);
        const int aim = ball.FairyAimType();
        if (aim < 0) continue;
        choices[aim == 1].push_back(index);
        if (const BubbleType type = IsAimBubbleType(ball); type != BubbleType::None) {
            _fairyAimBallDic[type].push_back(index);
        }
        _fairyAimAllBall.push_back(index);
    }
    std::vector<int> weights;
    std::vector<BubbleType> types;
    for (const auto& [type, weight] : _fairyAimDic) {
        const std::vector<int>& cells = _fairyAimBallDic[type];
        const bool first = !cells.empty() && GetBallBaseByIndex(cells[0])->FairyAimType() == 0;
        weights.push_back(first ? weight : 0);
        types.push_back(type);
    }

    int targets = 0;
    const auto& fairies = FairyList[size_t(_skillRound)];
    for (const auto& fairy : fairies) {
        if (KeepsTarget(*fairy, targets) || !IsContainSkill(fairy->CurSkill(), SkillType::FairySkill)) continue;
        const int kind = BoardRandom().Weighted(weights);
        std::vector<int>& cells = kind >= 0 ? _fairyAimBallDic[types[size_t(kind)]] : choices[choices[0].empty()];
        if (cells.empty()) {
            fairy->FairyNoneTarget();
            continue;
        }
        const int index = Draw(cells);
        if (kind >= 0 && cells.empty()) weights[size_t(kind)] = 0;
        std::erase(_fairyAimAllBall, index);
        fairy->SetTrigBall(GetBallBaseByIndex(index));
        targets++;
    }
    for (const auto& fairy : fairies) {
        if (IsThreeAreaSkill(fairy->CurSkill())) targets += RandomAllBall(*fairy);
    }
    return targets;
}

int GameBase::RandomAllBall(FairySkill& fairy) {
    if (_fairyAimAllBall.empty()) {
        fairy.FairyNoneTarget();
        return 0;
    }
    fairy.SetTrigBall(GetBallBaseByIndex(Draw(_fairyAimAllBall)));
    return 1;
}
