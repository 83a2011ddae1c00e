// Lets the bot play levels and says how they went: levels [-g GAMES] [-j JOBS] [-v] [-t] [LEVEL ...]. Without numbers
// all of them. Fails when one can't be won, or when the hard ones aren't harder.
// -v shows the games; -t lets each one go on until it is won and says with how many balls a level is normal, hard or
// super hard.
#include <fmt/core.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <thread>

#include "engine/base/log.h"
#include "engine/platform/files.h"
#include "foundation/level_conf_mgr.h"
#include "levels/bot.h"

namespace {

constexpr int LastLevel = 200, MostGames = 1000, SpareBalls = 45;
constexpr float WantedRates[] = {0.93f, 0.53f, 0.35f};  // by HardType

struct Result {  // of all games of a level, written by the process that played it
    int games, won, balls, shots;
    float seconds;
    int needed[MostGames];  // balls, when the games go on until they are won
};

void PlayLevel(int number, int games, bool show, bool goOn, Result& result) {
    const auto conf = LevelConfMgr::LoadFile(number);
    if (!conf) return;
    LevelConf level = *conf;
    const auto start = std::chrono::steady_clock::now();
    result.balls = int(level.BallList.size());
    if (goOn) level.BallList.insert(level.BallList.end(), SpareBalls, BallConfig::DefaultBall);
    for (int seed = 0; seed < games; seed++) {
        SeedRandom(uint64_t(seed) + 1);
        HeadlessGame game(level);
        Bot bot(game, uint64_t(seed) + 1000);
        if (show) fmt::print("{}", game.Text());
        while (!game.IsOver() && bot.Shoot()) {
            result.shots++;
            if (show) fmt::print("{}", game.Text());
        }
        const int needed = int(level.BallList.size()) - BornBoxMgr::Instance().GetRemainNum();
        result.needed[result.games++] = game.IsWon() ? needed : MostGames;
        result.won += game.IsWon() && needed <= result.balls;
    }
    result.seconds = std::chrono::duration<float>(std::chrono::steady_clock::now() - start).count();
}

// Shared by the processes that play.
template <class T>
T* Shared(size_t count) {
    return static_cast<T*>(mmap(nullptr, count * sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
}

}  // namespace

int main(int count, char** words) {
    int games = 10, jobs = int(std::thread::hardware_concurrency());
    bool show = false, goOn = false;
    std::vector<int> levels;
    for (int i = 1; i < count; i++) {
        const std::string word = words[i];
        if (word == "-g" && i + 1 < count) {
            games = std::min(std::atoi(words[++i]), MostGames);
        } else if (word == "-j" && i + 1 < count) {
            jobs = std::atoi(words[++i]);
        } else if (word == "-v") {
            show = true;
        } else if (word == "-t") {
            goOn = true;
        } else {
            levels.push_back(std::atoi(word.c_str()));
        }
    }
    const bool all = levels.empty();
    for (int level = 1; all && level <= LastLevel; level++) levels.push_back(level);
    SetConsoleLevel(LogLevel::Error);
    BallConfMgr::Instance().Init(ParseJson(ReadFile("content/tables/BallConfig.json").value_or("")));

    auto* next = new (Shared<std::atomic<size_t>>(1)) std::atomic<size_t>(0);
    Result* results = Shared<Result>(levels.size());
    for (int job = 0; job < jobs; job++) {
        if (fork() != 0) continue;
        for (size_t i = (*next)++; i < levels.size(); i = (*next)++)
            PlayLevel(levels[i], games, show, goOn, results[i]);
        _exit(0);
    }
    bool fine = true;
    int status = 0;
    while (wait(&status) > 0) fine = fine && status == 0;

    fmt::print("level mode hard balls  won  shots  ms a game{}\n", goOn ? "  normal hard super" : "");
    float rates[3] = {}, parts[3] = {};
    for (size_t i = 0; i < levels.size(); i++) {
        Result& result = results[i];
        const LevelConf level = *LevelConfMgr::LoadFile(levels[i]);
        const float rate = float(result.won) / float(std::max(result.games, 1));
        fmt::print("{:5} {:4} {:4} {:5} {:3.0f}% {:6.1f} {:10.0f}", levels[i], int(level.gameMold), int(level.HardType),
                   result.balls, rate * 100, float(result.shots) / float(std::max(result.games, 1)),
                   result.seconds * 1000 / float(std::max(result.games, 1)));
        std::sort(result.needed, result.needed + result.games);
        for (float wanted : WantedRates) {
            if (goOn) fmt::print(" {:5}", result.needed[int(wanted * float(result.games - 1) + 0.5f)]);
        }
        fmt::print("\n");
        rates[int(level.HardType)] += rate;
        parts[int(level.HardType)]++;
        fine = fine && result.won > 0;
    }
    if (all) {
        for (int hard = 0; hard < 3; hard++) rates[hard] /= parts[hard];
        fmt::print("normal {:.0f}%, hard {:.0f}%, super hard {:.0f}%\n", rates[0] * 100, rates[1] * 100,
                   rates[2] * 100);
        fine = fine && rates[0] > rates[1] && rates[1] > rates[2];
    }
    return fine ? 0 : 1;
}
