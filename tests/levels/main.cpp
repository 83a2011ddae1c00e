// Lets the bot play levels and says how they went: levels [-g GAMES] [-j JOBS] [-v] [LEVEL ...]. Without numbers all of
// them. Fails when one can't be won, or when the hard ones aren't harder.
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
#include "levels/bot.h"

namespace {

constexpr int LastLevel = 200;

struct Result {  // of all games of a level, written by the process that played it
    int games, won, balls, shots;
    float seconds;
};

bool ReadLevelFile(int number, LevelConf& level) {
    return ReadLevel(ReadFile(fmt::format("content/levels/Levels/{}.txt", number)).value_or(""), level);
}

Result PlayLevel(int number, int games, bool show) {
    LevelConf level;
    Result result{};
    if (!ReadLevelFile(number, level)) return result;
    const auto start = std::chrono::steady_clock::now();
    result.balls = int(level.BallList.size());
    for (int seed = 0; seed < games; seed++) {
        SeedRandom(uint64_t(seed) + 1);
        HeadlessGame game(level);
        Bot bot(game, uint64_t(seed) + 1000);
        if (show) fmt::print("{}", game.Text());
        while (!game.IsOver() && bot.Shoot()) {
            result.shots++;
            if (show) fmt::print("{}", game.Text());
        }
        result.games++;
        result.won += game.IsWon();
    }
    result.seconds = std::chrono::duration<float>(std::chrono::steady_clock::now() - start).count();
    return result;
}

// Shared by the processes that play.
template <class T>
T* Shared(size_t count) {
    return static_cast<T*>(mmap(nullptr, count * sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
}

}  // namespace

int main(int count, char** words) {
    int games = 10, jobs = int(std::thread::hardware_concurrency());
    bool show = false;
    std::vector<int> levels;
    for (int i = 1; i < count; i++) {
        const std::string word = words[i];
        if (word == "-g" && i + 1 < count) {
            games = std::atoi(words[++i]);
        } else if (word == "-j" && i + 1 < count) {
            jobs = std::atoi(words[++i]);
        } else if (word == "-v") {
            show = true;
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
        for (size_t i = (*next)++; i < levels.size(); i = (*next)++) results[i] = PlayLevel(levels[i], games, show);
        _exit(0);
    }
    bool fine = true;
    int status = 0;
    while (wait(&status) > 0) fine = fine && status == 0;

    fmt::print("level mode hard balls  won  shots  ms a game\n");
    float rates[3] = {}, parts[3] = {};
    for (size_t i = 0; i < levels.size(); i++) {
        const Result& result = results[i];
        LevelConf level;
        ReadLevelFile(levels[i], level);
        const float rate = float(result.won) / float(std::max(result.games, 1));
        fmt::print("{:5} {:4} {:4} {:5} {:3.0f}% {:6.1f} {:10.0f}\n", levels[i], int(level.gameMold), int(level.HardType),
                   result.balls, rate * 100, float(result.shots) / float(std::max(result.games, 1)),
                   result.seconds * 1000 / float(std::max(result.games, 1)));
        rates[int(level.HardType)] += rate;
        parts[int(level.HardType)]++;
        fine = fine && result.won > 0;
    }
    if (all) {
        for (int hard = 0; hard < 3; hard++) rates[hard] /= parts[hard];
        fmt::print("normal {:.0f}%, hard {:.0f}%, super hard {:.0f}%\n", rates[0] * 100, rates[1] * 100, rates[2] * 100);
        fine = fine && rates[0] > rates[1] && rates[1] > rates[2];
    }
    return fine ? 0 : 1;
}
