// The balls that a win streak puts on the board before the first shot.
#include <algorithm>

#include "board/game_base.h"
#include "engine/base/random.h"
#include "foundation/tables/game_modes.h"

namespace {

constexpr int Never = -1;
constexpr int BombBall = 87, SnowBall = 22;  // config ids

bool IsAllowReplace(const BallBase& ball) {
    for (const auto& element : ball.ElementList()) {
        if (element->Fetters() != FettersType::None) return false;
    }
    return true;
}

bool IsSecondRankBubble(const BallBase& ball) {
    return ball.BubbleType() == BubbleType::DoubleColorBall;
}

bool IsThirdRankBubble(const BallBase& ball) {
    const BubbleType type = ball.BubbleType();
    return type == BubbleType::Stone || type == BubbleType::WolfBall || type == BubbleType::PlateBall ||
           type == BubbleType::InfectBall || type == BubbleType::Empty;
}

// Replacement priority: plain balls first, then two-colour balls, then some obstacles.
int ReplacementRank(const BallBase& ball) {
    if (!IsAllowReplace(ball)) return Never;
    if (ball.BubbleType() == BubbleType::Rezoru) return 0;
    return IsSecondRankBubble(ball) ? 1 : IsThirdRankBubble(ball) ? 2 : Never;
}

}  // namespace

std::vector<int> GameBase::GetReplaceListRandom(int count) const {
    std::array<std::vector<int>, 3> ranks;
    for (int index : GetScreenAllBallList()) {
        const int rank = ReplacementRank(*GetBallBaseByIndex(index));
        if (rank != Never) ranks[size_t(rank)].push_back(index);
    }
    std::vector<int> chosen;
    for (std::vector<int>& cells : ranks) {
        for (size_t i = 0; i < cells.size() && int(chosen.size()) < count; i++) {
            std::swap(cells[i], cells[size_t(BoardRandom().Between(int(i), int(cells.size())))]);
            chosen.push_back(cells[i]);
        }
    }
    return chosen;
}

int GameBase::ReplacementId(size_t index) const {
    return index == 3 && InfoOf(Level().gameMold).hasRows ? SnowBall : BombBall;
}

void GameBase::ReplaceBall(int index, int ballId) {
    BallBase* old = GetBallBaseByIndex(index);
    if (!old) return;
    old->RemoveElemExceptFetters(true);  // a button would hide the bonus ball
    BallBase& ball = CreateNewBallData(ballId);
    _curScreenInfo.RemoveCanWipeBall(old->ColorType(), index);
    CollectWipeBubble(*old, SkillType::None);
    if (old->ConfigId() == PlainBallId(EColorType::Red)) TomatoReplacedEvent(index);
    ReplaceBallsDic(index, ball);
}

void GameBase::WinStreakRandomReplaceOne(int index, int ballId) {
    ReplaceBall(index, ballId);
    BallReplacedEvent(index);
}

void GameBase::WinStreakRandomReplace(const std::vector<int>& cells) {
    for (size_t i = 0; i < cells.size(); i++) ReplaceBall(cells[i], ReplacementId(i));
    for (int index : cells) BallReplacedEvent(index);
}
