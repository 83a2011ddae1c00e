/*
 * Picks a shot by playing the possible ones on the game itself and rating the boards they lead to.
 * Shoot saves the current moment, rates each choice with Try, lets LookAhead play one shot further
 * for the best few, then loads the moment again and plays the winner for good. All trials share
 * one game, so each has to begin with a Load and leaves the game changed. The rating comes from
 * Worth, whose part for the game mode often rests on Distances, a map of how many shots lie
 * between a cell and the open cells.
 */
#include "bot/bot.h"

#include <algorithm>
#include <cmath>

#include "board/grid/convert_coord.h"
#include "foundation/tables/game_modes.h"
#include "level/modes/chase_boss_game_mold.h"
#include "level/modes/rotate_map_game_mold.h"
#include "level/modes/upwards_game_mold.h"

namespace {

constexpr double Slips = 0.12;    // share of shots that are random
constexpr double Blurs = 4;       // noise in its score for a shot
constexpr size_t Candidates = 2;  // best shots that get a closer look
// Stands for out of reach, in shots. It also sets the number of buckets in Distances::Spread.
constexpr float Far = 30;

// Roughly how many shots it takes to clear a ball.
float Effort(const BallBase& ball) {
    // The extras add up: a locked ball in an ice shell takes 1 + 3 + 1 = 5 shots.
    float effort = 1;
    if (ball.IsLocked()) effort += 3;
    if (ball.HasElementByType(BubbleType::IceShell)) effort += 1;
    if (const ElementBase* button = ball.GetElement(BubbleType::ButtonBall))
        effort += float(button->ElemConfig().Param(1));
    if (ball.IsForbidWipe()) effort += 0.5f;
    switch (ball.BubbleType()) {
        case BubbleType::Empty:
            // Ignores the extras above.
            return 0.1f;
        case BubbleType::Stone:
        case BubbleType::WoodShell:
        case BubbleType::WolfBall:
            return effort + 3;
        case BubbleType::Turn:
        case BubbleType::ReboundBall:
            return effort + 6;
        case BubbleType::RotateMapBall:
            // More than Far, so no path gets shorter by paying this cost, and the ball acts as a
            // wall.
            return 99;
        case BubbleType::BlackHole:
            return effort + 1;
        default:
            return effort;
    }
}

// Two balls without a colour don't match.
bool SameColor(const BallBase& a, const BallBase& b) {
    return a.ColorType() != EColorType::None && a.ColorType() == b.ColorType();
}

// Each cell's distance from the open cells, in shots: entering a group has a cost, moving within it has none.
class Distances {
public:
    // Colours are filled in for the whole board before any effort is computed, because
    // TouchesItsColor reads the neighbours' colours. Cells without a ball keep effort 0, so paths
    // cross them for free.
    Distances(const GameBase& board, const std::vector<int>& open) {
        // The open cells may lie beyond the last ball, and Spread indexes them without a check.
        const int last = std::max(board.GetMaxDicIndex(), open.empty() ? 0 : *std::ranges::max_element(open));
        _cells.resize(size_t(last) + 1);
        for (int index : board.OccupiedCells())
            _cells[size_t(index)].color = board.GetBallBaseByIndex(index)->ColorType();
        for (int index : board.OccupiedCells()) {
            Cell& cell = _cells[size_t(index)];
            // A coloured ball with no neighbour of its colour costs one shot more.
            const bool alone = cell.color != EColorType::None && !TouchesItsColor(index);
            cell.effort = Effort(*board.GetBallBaseByIndex(index)) + float(alone);
        }
        Spread(open);
    }
    // A negative index turns into a huge size_t, so it also yields Far.
    float To(int index) const { return size_t(index) < _cells.size() ? _cells[size_t(index)].distance : Far; }

private:
    struct Cell {
        float effort = 0, distance = Far;
        EColorType color = EColorType::None;
    };
    bool TouchesItsColor(int index) const {
        return std::ranges::any_of(ConvertCoord::Neighbors(index), [&](int next) {
            return size_t(next) < _cells.size() && _cells[size_t(next)].color == _cells[size_t(index)].color;
        });
    }
    // Finds shortest paths with buckets in place of a priority queue: a cell at distance 1.5 waits
    // in bucket 3. Buckets are emptied in rising order, and a cell may wait in several of them if
    // its distance drops.
    void Spread(const std::vector<int>& open) {
        std::array<std::vector<int>, size_t(Far) * 2> levels;  // buckets of half a shot
        levels[0] = open;
        for (int index : open) _cells[size_t(index)].distance = 0;
        for (size_t level = 0; level < levels.size(); level++) {
            // The size is read anew each time, since steps that cost nothing, or less than half a
            // shot, can append to the bucket being emptied.
            for (size_t i = 0; i < levels[level].size(); i++) {
                const int index = levels[level][i];
                const Cell from = _cells[size_t(index)];
                if (size_t(from.distance * 2 + 0.01f) != level) continue;  // a shorter path was found since
                for (int next : ConvertCoord::Neighbors(index)) {
                    if (size_t(next) >= _cells.size()) continue;
                    Cell& to = _cells[size_t(next)];
                    const bool sameGroup = from.color != EColorType::None && from.color == to.color;
                    const float distance = from.distance + (sameGroup ? 0 : to.effort);
                    // The margin keeps rounding errors from queueing a cell again for no real
                    // gain. It also keeps queued distances below Far.
                    if (distance >= to.distance - 0.01f) continue;
                    to.distance = distance;
                    levels[std::min(size_t(distance * 2 + 0.01f), levels.size() - 1)].push_back(next);
                }
            }
        }
    }
    std::vector<Cell> _cells;
};

std::vector<int> Row(int row) {
    std::vector<int> cells;
    for (int i = ConvertCoord::GetOffsetCoord(0, row); i <= ConvertCoord::GetColMaxOffset(row); i++) cells.push_back(i);
    return cells;
}

double WorthInMode(const GameBase& board) {
    // The row after that of the highest index, used as the open side from which shots arrive.
    const int below = ConvertCoord::Row(board.GetMaxDicIndex()) + 1;
    double value = 0;
    switch (board.Level().gameMold) {
        case GameType::CleanAll:
            for (int index : board.OccupiedCells()) {
                const std::array<int, 6> around = ConvertCoord::Neighbors(index);
                const bool alone = std::none_of(around.begin(), around.end(), [&](int i) {
                    const BallBase* other = board.GetBallBaseByIndex(i);
                    return other && SameColor(*other, *board.GetBallBaseByIndex(index));
                });
                // Rewards grouping: three touching balls of one colour cost 1.5, three scattered
                // ones 3.6.
                value -= alone ? 1.2 : 0.5;
            }
            return value;
        case GameType::SavePet: {
            const Distances distances(board, Row(below));
            for (int index : board.OccupiedCells()) {
                if (board.GetBallBaseByIndex(index)->BubbleType() != BubbleType::SafeCat) continue;
                // A cat four shots away costs 5.4. Freeing it removes that cost and also brings
                // the 6 per point of progress below.
                value -= distances.To(index) * 1.1 + 1;
            }
            return value + board.GetCurProgress() * 6;
        }
        case GameType::Upwards: {
            // The cast relies on gameMold matching the class of the board, as do the casts in the
            // cases below.
            const int animal = static_cast<const UpwardsGameMold&>(board).MovePos(), row = ConvertCoord::Row(animal);
            const Distances distances(board, {animal});
            const auto nearest = [&](int to) {
                float best = Far;
                for (int index : Row(to)) best = std::min(best, distances.To(index));
                return best;
            };
            // A lower row is better. The way to the row four above counts more than the way to the
            // top; for an animal in rows 0 to 3 both are the same row.
            return -row * 2.5 - nearest(std::max(row - 4, 0)) * 2 - nearest(0) * 0.6;
        }
        case GameType::ChaseBoss: {
            const auto& boss = static_cast<const ChaseBossGameMold&>(board);
            const Distances distances(board, Row(below));
            float nearest = Far;
            for (int index : ConvertCoord::Neighbors(boss.BossPos())) {
                if (board.GetBallBaseByIndex(index)) nearest = std::min(nearest, distances.To(index));
            }
            // The boss's own cell counts too, in case it is nearer than the occupied cells around
            // it.
            nearest = std::min(nearest, distances.To(boss.BossPos()));
            // One hit point weighs as much as about six shots of distance, so a hit beats a better
            // approach.
            return -boss.GetCurBossHp() * 14.0 - nearest * 2.2 - boss.SkillCD() * 0.5;
        }
        case GameType::RotateMap: {
            const int middle = static_cast<const RotateMapGameMold&>(board).GetRotateBallIndex();
            if (middle < 0) return 0;
            const int row = ConvertCoord::Row(middle);
            // Shots can come from either side here, so the rows eight above and eight below the
            // middle are both open.
            std::vector<int> open = Row(row - 8);
            for (int index : Row(row + 8)) open.push_back(index);
            const Distances distances(board, open);
            for (int index : ConvertCoord::Neighbors(middle)) {
                // Each ball around the middle costs at most 3 + 20 * 0.8 = 19, less than the 45
                // that a point of progress brings.
                if (board.GetBallBaseByIndex(index)) value -= 3 + std::min(distances.To(index), 20.0f) * 0.8;
            }
            return value + board.GetCurProgress() * 45;
        }
        default:
            return board.GetCurProgress() * 14;
    }
}

// Rates the game as it stands now; higher is better. A win outranks the rest by far. A ball left
// to shoot is worth five balls on the board, 0.6 against 0.12 each.
double Worth(HeadlessGame& game) {
    if (game.IsWon()) return 1000;
    return WorthInMode(game.Board()) - game.Board().GameBallNum() * 0.12 + BornBoxMgr::Instance().GetRemainNum() * 0.6;
}

}  // namespace

double Bot::Noise() {  // roughly normally distributed
    // Twelve even draws from 0 to 1 have mean 6 and variance 1, so the result centres on 0 with a
    // standard deviation of Blurs.
    double sum = -6;
    for (int i = 0; i < 12; i++) sum += _random.Real();
    return sum * Blurs;
}

// Carries out a choice on the current state, both in trials and for real. Swap and skill come
// before the shot because they change what is shot.
void Bot::Play(const Choice& choice) {
    GameBase& board = _game.Board();
    if (choice.swap) BornBoxMgr::Instance().SwitchBabyBall();
    if (choice.skill != SkillType::None) {
        board.AddBallSkillState(choice.skill);
        board.UseEnergy(GameTypeMgr::SkillTypeToColorType(choice.skill));
    }
    const int flower = board.GetCurProgress();
    _game.Shoot({choice.target.cell, choice.target.crossed, choice.target.isCut});
    // The map is turned only if the shot brought no progress.
    if (board.Level().gameMold == GameType::RotateMap && board.GetCurProgress() == flower) {
        static_cast<RotateMapGameMold&>(board).TurnBy(choice.target.turn);
    }
}

// Leaves the game in the state after the shot, which LookAhead relies on.
double Bot::Try(const HeadlessGame::Moment& from, const Choice& choice) {
    _game.Load(from);
    BoardRandom().Seed(_random.Next());  // the bot must not foresee the game's random draws
    const int before = _game.Board().GameBallNum();
    Play(choice);
    // The shot itself adds a ball, so a higher count means that it took nothing. The price of 2 on
    // a skill saves it for shots that gain more than that.
    const bool useless = _game.Board().GameBallNum() > before && !_game.IsWon();
    return Worth(_game) - (useless ? 0.8 : 0) - (choice.skill != SkillType::None ? 2 : 0);
}

double Bot::LookAhead(const HeadlessGame::Moment& from, const Choice& choice) {
    // Played again only to get its resulting board, as later trials have overwritten it; the
    // rating is already in choice.value.
    Try(from, choice);
    if (_game.IsOver()) return choice.value;
    const HeadlessGame::Moment then = _game.Save();
    double best = -1e9;
    // The follow-up shot is tried without swap or skill.
    for (const AimTarget& target : Aim(*then.board).Targets(2.5f, 1)) best = std::max(best, Try(then, {target}));
    // With no target left, best is still -1e9 and the first rating stands. Otherwise ratings of 10
    // now and 20 next give 3.5 + 13 = 16.5.
    return best < -1e8 ? choice.value : 0.35 * choice.value + 0.65 * best;
}

bool Bot::Shoot() {
    const HeadlessGame::Moment now = _game.Save();
    std::vector<AimTarget> seen = Aim(*now.board).Targets(1.25f, 2);
    if (seen.empty()) return false;
    // The chance to notice a target, indexed by its number of bounces, which must therefore stay
    // between 0 and 2.
    constexpr double notices[] = {0.8, 0.35, 0.05};
    std::vector<AimTarget> noticed;
    std::copy_if(seen.begin(), seen.end(), std::back_inserter(noticed),
                 [&](const AimTarget& target) { return _random.Real() < notices[target.bounces]; });
    // If every target was overlooked, all are kept, so there is always a choice to make.
    if (!noticed.empty()) seen = noticed;

    std::vector<Choice> choices;
    // Swapping two balls of the same colour would only double the trials.
    const bool canSwap = now.launcher.BabyNum() > 1 && now.launcher.GetBabyColor(0) != now.launcher.GetBabyColor(1);
    for (const AimTarget& target : seen) {
        choices.push_back({target});
        if (canSwap) choices.push_back({target, true});
        for (SkillType skill : {SkillType::ThreeCircle, SkillType::OneCol, SkillType::OneRow, SkillType::ThreeArea}) {
            const bool full = now.board->IsEnergyFull(GameTypeMgr::SkillTypeToColorType(skill));
            if (full && now.board->Level().IsHaveSkill(skill)) choices.push_back({target, false, skill});
        }
    }
    for (Choice& choice : choices) choice.value = Try(now, choice);
    std::sort(choices.begin(), choices.end(), [](const Choice& a, const Choice& b) { return a.value > b.value; });
    size_t best = 0;
    double bestValue = -1e9;
    for (size_t i = 0; i < std::min(Candidates, choices.size()); i++) {
        // The noise is added after sorting, so it can reverse the order of the finalists but can't
        // bring in a lower choice.
        const double value = LookAhead(now, choices[i]) + Noise();
        if (value <= bestValue) continue;
        bestValue = value;
        best = i;
    }
    // A slip draws from all choices, including swaps, skills and the poorest shots.
    if (_random.Real() < Slips) best = size_t(_random.Below(int(choices.size())));
    // The trials left the game in some later state, so the real shot has to start from the saved
    // one.
    _game.Load(now);
    Play(choices[best]);
    return true;
}
