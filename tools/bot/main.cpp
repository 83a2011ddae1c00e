// Lets a bot play levels and prints its win rates. Fails if a level is never won, or if the hard levels aren't
// harder.
//     levels [-g GAMES] [-s SEED] [-j JOBS] [-v] [-p] [LEVEL ...]
// LEVEL is 21, or B6 for the variant of the second test group. Default: all levels. The columns, per game:
//     shots; empty: the share of them that take nothing; dry: the longest series that take three balls or fewer;
//     drops: shots that take 15 balls or more; near: the share of lost games with two pets or one hit missing;
//     blind: shots with no pet, dog or bear on the screen; filled: the share of the first screen that holds balls
//     -v shows the games
//     -p plays each game until it is won and prints the balls needed, one line per level, for tools/levels/tune.py
#include <fmt/core.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <thread>

#include "board/grid/convert_coord.h"
#include "bot/bot.h"
#include "engine/base/log.h"
#include "engine/io/files.h"
#include "foundation/tables/game_modes.h"
#include "foundation/tables/level_conf_mgr.h"
#include "level/modes/chase_boss_game_mold.h"
#include "level/modes/upwards_game_mold.h"
#include "wiring.h"

namespace {

constexpr int MostGames = 1000;
constexpr int PatientBalls = 90;  // ball limit with -p
constexpr int Never = 999;

struct Options {
    int games = 50, seed = 1, jobs = int(std::thread::hardware_concurrency());
    bool show = false, patient = false;
    std::vector<std::string> levels;
};

struct Result {  // of all games of a level, written by the process that played it
    int games, won, shots;
    int emptyShots;         // shots that took nothing
    int drySpells;          // sum of each game's longest series of shots that took next to nothing
    int bigDrops;           // shots that took many balls
    int nearMisses;         // lost games that ended near the goal
    int blindShots;         // shots with no goal on the screen
    float filled;           // share of the first screen's cells that hold a ball
    int needed[MostGames];  // balls
};

Options ReadOptions(int count, char** words) {
    Options options;
    for (int i = 1; i < count; i++) {
        const std::string word = words[i];
        if (word == "-g" && i + 1 < count) {
            options.games = std::clamp(std::atoi(words[++i]), 1, MostGames);
        } else if (word == "-s" && i + 1 < count) {
            options.seed = std::atoi(words[++i]);
        } else if (word == "-j" && i + 1 < count) {
            options.jobs = std::max(std::atoi(words[++i]), 1);
        } else if (word == "-v") {
            options.show = true;
        } else if (word == "-p") {
            options.patient = true;
        } else {
            options.levels.push_back(word);
        }
    }
    return options;
}

// Null if it can't be played.
std::shared_ptr<LevelConf> ReadLevel(const std::string& key) {
    const bool second = key[0] == 'B';
    return LevelConfMgr::LoadPlayable(std::atoi(key.c_str() + second), second);
}

float FilledShare(const GameBase& board) {
    const int last = std::max(ConvertCoord::Row(board.GetMaxDicIndex()), GameBase::ScreenRow);
    int cells = 0, balls = 0;
    for (int i = ConvertCoord::GetOffsetCoord(0, last - GameBase::ScreenRow); i <= ConvertCoord::GetColMaxOffset(last);
         i++) {
        cells++;
        balls += board.GetBallBaseByIndex(i) != nullptr;
    }
    return float(balls) / float(cells);
}

// Two pets or one hit are missing: a player who loses here tries again.
bool IsNearGoal(const GameBase& board) {
    const int missing = board.GetMaxProgress() - board.GetCurProgress();
    return missing <= (board.Level().gameMold == GameType::SavePet ? 2 : 1);
}

// Whether the player sees something to aim for. The petals of a flower never leave the screen.
bool IsGoalOnScreen(const GameBase& board) {
    const auto isSeen = [top = board.CalculateMeshPos()](int index) {
        return index >= 0 && ConvertCoord::Row(index) >= top;
    };
    if (const auto* climb = dynamic_cast<const UpwardsGameMold*>(&board)) return isSeen(climb->MovePos());
    if (const auto* chase = dynamic_cast<const ChaseBossGameMold*>(&board)) return isSeen(chase->BossPos());
    if (board.Level().gameMold != GameType::SavePet) return true;
    return std::ranges::any_of(board.OccupiedCells(), [&](int index) {
        return isSeen(index) && board.GetBallBaseByIndex(index)->BubbleType() == BubbleType::SafeCat;
    });
}

void PlayGame(HeadlessGame& game, Bot& bot, const Options& options, Result& result) {
    constexpr int Few = 3, Many = 15;  // balls
    const int balls = int(game.Board().Level().BallList.size());
    int dry = 0, longestDry = 0, needed = 1;
    result.filled = FilledShare(game.Board());
    if (options.show) fmt::print("{}", game.Text());
    while (!game.IsOver()) {
        const int before = game.Board().GameBallNum();
        const bool isBlind = !IsGoalOnScreen(game.Board());
        if (!bot.Shoot()) break;
        const int taken = before + 1 - game.Board().GameBallNum();  // with the shot itself
        result.shots++;
        result.emptyShots += taken <= 0;
        result.bigDrops += taken >= Many;
        result.blindShots += isBlind;
        dry = taken <= Few ? dry + 1 : 0;
        longestDry = std::max(longestDry, dry);
        // A ball that the player wins later doesn't help him over an empty launcher.
        needed = std::max(needed, balls - BornBoxMgr::Instance().GetRemainNum() + !game.IsOver());
        if (options.show) fmt::print("{}", game.Text());
    }
    result.drySpells += longestDry;
    result.won += game.IsWon();
    result.needed[result.games++] = game.IsWon() ? needed : Never;
    result.nearMisses += !game.IsWon() && IsNearGoal(game.Board());
}

void PlayLevel(const std::string& key, const Options& options, Result& result) {
    const auto conf = ReadLevel(key);
    if (!conf) return;
    LevelConf& level = *conf;
    if (options.patient) level.BallList.resize(PatientBalls, BallConfig::DefaultBall);
    for (int seed = options.seed; seed < options.seed + options.games; seed++) {
        SeedRandom(uint64_t(seed));
        HeadlessGame game(level);
        Bot bot(game, uint64_t(seed) + MostGames);
        PlayGame(game, bot, options, result);
    }
}

// Memory shared with the worker processes.
template <class T>
T* Shared(size_t count) {
    return static_cast<T*>(mmap(nullptr, count * sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
}

// Returns false if a worker crashed.
bool PlayAll(const Options& options, Result* results) {
    auto* next = new (Shared<std::atomic<size_t>>(1)) std::atomic<size_t>(0);
    for (int job = 0; job < options.jobs; job++) {
        if (fork() != 0) continue;
        for (size_t i = (*next)++; i < options.levels.size(); i = (*next)++) {
            PlayLevel(options.levels[i], options, results[i]);
        }
        fflush(stdout);
        _exit(0);
    }
    bool fine = true;
    for (int status = 0; wait(&status) > 0;) fine = fine && status == 0;
    return fine;
}

void PrintNeeded(const Options& options, const Result* results) {
    for (size_t i = 0; i < options.levels.size(); i++) {
        fmt::print("{}", options.levels[i]);
        for (int game = 0; game < results[i].games; game++) fmt::print(" {}", results[i].needed[game]);
        fmt::print("\n");
    }
}

// The share of games, in per cent, that the bot should win.
bool IsInBand(const LevelConf& level, int won, int games) {
    struct Band {
        int least, most;
    };
    constexpr int EasyLevels = 10;
    constexpr Band easy = {95, 100}, byDifficulty[] = {{75, 100}, {40, 65}, {25, 45}};
    const Band band = level.Id <= EasyLevels ? easy : byDifficulty[int(level.HardType)];
    return 100 * won >= band.least * games && 100 * won <= band.most * games;
}

// Averages over one or more levels, each of which counts the same
struct Averages {
    float levels = 0, balls = 0, won = 0, shots = 0, empty = 0, drySpell = 0, bigDrops = 0, nearMisses = 0, filled = 0;
    float withGoal = 0, blind = 0;  // a clear-all level has no goal that could be out of sight

    void Add(const LevelConf& level, const Result& result) {
        const float games = float(result.games);
        levels++;
        balls += float(level.BallList.size());
        won += float(result.won) / games;
        shots += float(result.shots) / games;
        empty += float(result.emptyShots) / float(std::max(result.shots, 1));
        drySpell += float(result.drySpells) / games;
        bigDrops += float(result.bigDrops) / games;
        nearMisses += float(result.nearMisses) / float(std::max(result.games - result.won, 1));
        filled += result.filled;
        if (level.gameMold == GameType::CleanAll) return;
        withGoal++;
        blind += float(result.blindShots) / games;
    }
    void Print(std::string_view name, std::string_view mode, std::string_view difficulty) const {
        const auto share = [&](float sum) { return fmt::format("{:.0f}%", 100 * sum / levels); };
        fmt::print("{:6} {:6} {:6} {:5.0f} {:>5} {:6.1f} {:>6} {:4.1f} {:6.1f} {:>5} {:>6} {:>7}\n", name, mode,
                   difficulty, balls / levels, share(won), shots / levels, share(empty), drySpell / levels,
                   bigDrops / levels, difficulty.empty() ? "" : share(nearMisses),
                   withGoal > 0 ? fmt::format("{:.1f}", blind / withGoal) : "", share(filled));
    }
};

bool PrintTable(const Options& options, const Result* results) {
    constexpr const char* difficulties[] = {"", "hard", "super"};
    bool fine = true;
    Averages averages[3];
    int won = 0, outside = 0;
    fmt::print("level  mode          balls   won  shots  empty  dry  drops  near  blind  filled\n");
    for (size_t i = 0; i < options.levels.size(); i++) {
        const Result& result = results[i];
        const auto conf = ReadLevel(options.levels[i]);
        if (!conf || result.games == 0) {
            fmt::print("{:5} can't be played\n", options.levels[i]);
            fine = false;
            continue;
        }
        const LevelConf& level = *conf;
        Averages own;
        own.Add(level, result);
        own.Print(options.levels[i], InfoOf(level.gameMold).name, difficulties[int(level.HardType)]);
        averages[int(level.HardType)].Add(level, result);
        if (result.won == 0) fmt::print("{:5} was never won\n", options.levels[i]);
        fine = fine && result.won > 0;
        won += result.won > 0;
        if (!IsInBand(level, result.won, result.games)) {
            fmt::print("{:5} is outside its target win rate\n", options.levels[i]);
            outside++;
        }
    }
    if (std::ranges::all_of(averages, [](const Averages& of) { return of.levels > 0; })) {
        for (int hard = 0; hard < 3; hard++) averages[hard].Print("all", hard ? "" : "normal", difficulties[hard]);
        const auto rate = [&](int hard) { return averages[hard].won / averages[hard].levels; };
        fine = fine && rate(0) > rate(1) && rate(1) > rate(2);
    }
    fmt::print("{} of {} levels were won; {} are outside their target win rate\n", won, options.levels.size(), outside);
    return fine;
}

}  // namespace

int main(int count, char** words) {
    Options options = ReadOptions(count, words);
    SetConsoleLevel(LogLevel::Error);
    InstallGame();
    if (options.levels.empty()) {
        for (int level = 1; level <= LevelConfMgr::GetMaxLevel(); level++)
            options.levels.push_back(std::to_string(level));
    }
    BallConfMgr::Instance().Init(ParseJson(ReadAsset("BallConfig.json").value_or("")));
    Result* results = Shared<Result>(options.levels.size());
    const bool fine = PlayAll(options, results);
    if (options.patient) {
        PrintNeeded(options, results);
        return !fine;
    }
    return !(PrintTable(options, results) && fine);
}
