// Simulated players for tools/stress. Each action is printed as a script line after "> ", so that a run can be
// replayed and reduced without them.
#include <cmath>
#include <filesystem>
#include <iostream>
#include <map>
#include <random>

#include "board/game_base.h"
#include "board/game_type.h"
#include "board/views/create_ball.h"
#include "driver.h"
#include "engine/io/file_writer.h"
#include "engine/io/files.h"
#include "engine/platform/application.h"
#include "engine/platform/input.h"
#include "engine/scene/world.h"
#include "engine/ui/pointer.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/level_conf_mgr.h"
#include "inventory/prop_module.h"
#include "session.h"
#include "shooting/ball_fly_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"
#include "shooting/draw_line.h"
#include "targets.h"
#include "tutorial/guide_game_data.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

std::mt19937 Chance;
bool IsLenient = false;  // logged errors don't end the run, except an input block that timed out

int Below(int limit) {
    return int(Chance() % unsigned(limit));
}

template <class T>
T OneOf(std::initializer_list<T> all) {
    return all.begin()[Below(int(all.size()))];
}

void Do(const std::string& line) {
    std::cout << "> " << line << std::endl;
    RunLine(line);
    for (std::string error; !(error = Session::Get().TakeError()).empty();) {
        if (!IsLenient || error.starts_with("DelayResume")) Fail("error in the log: {}", error);
    }
}
// Runs a line that may be impossible right now. An error in the log still ends the run.
void Try(const std::string& line) {
    try {
        Do(line);
    } catch (const DriveFailure& failure) {
        if (failure.reason.starts_with("error in the log")) throw;
        std::cout << "! " << failure.reason << std::endl;
    }
}

void WaitFrames(int frames) {
    if (frames > 0) Do(fmt::format("wait {:.3f}", frames / 60.));
}

void TapTarget(const Target& target) {
    Do(target.Line());
}

void TapAnywhere() {
    const int x = Below(int(World::ScreenSize().width));
    Do(fmt::format("tap {} {}", x, Below(int(World::ScreenSize().height))));
}

const Target* Named(const std::vector<Target>& all, std::initializer_list<const char*> ends) {
    for (const char* end : ends) {
        for (const Target& target : all)
            if (target.path.ends_with(end)) return &target;
    }
    return nullptr;
}

bool IsPlaying() {
    return Cache.IsGameScene() && BornBoxCtrl::Instance && GameTypeMgr::Instance().GameState() == GameState::Playing;
}

bool MayShoot() {
    return IsPlaying() && GameTypeMgr::Instance().StateIsPlayGame() && UIMgr::ViewCount() == 0;
}

bool IsLed() {
    return IsPlaying() && GuideGameData::Current() && GuideGameData::Current()->GetCurGuideInfo();
}

int Level() {
    return User().Level;
}

void ShootAtRandom(bool isCareful) {
    const auto toward = [](int degrees) {
        return Point{float(std::sin(degrees * M_PI / 180)), float(std::cos(degrees * M_PI / 180))};
    };
    int best = Below(119) - 59;
    size_t most = 1;
    for (int degrees = -58 + Below(2); isCareful && degrees < 60; degrees += 2) {
        const AimPath path = DrawLine::Instance->Trace(toward(degrees));
        const size_t group = BallFlyCtrl::CanStart(path) && path.target >= 0 ? SizeOfGroupAt(path.target) : 0;
        if (group > most) most = group, best = degrees;
    }
    const Point at = CanvasPoint(BornBoxCtrl::Instance->LaunchBallPos() + toward(best) * 5.5f);
    Do(fmt::format("tap {:.0f} {:.0f} # a shot", at.x, at.y));
}

void TryGuideStep() {
    Try("guide 1");
}

constexpr int Items[] = {1, 2, 50, 51, 52, 53, 60, 61, 62, 70, 71, 10005};
std::map<int, int> Holdings() {
    std::map<int, int> all = {{0, Level()}};
    for (const int id : Items) all[id] = Inventory().GetPropNum(PropID(id));
    return all;
}

void Restart() {
    const auto before = Holdings();
    Do("start");
    for (const auto& [id, count] : Holdings()) {
        if (count < before.at(id) && !IsLenient)
            Fail("a restart lost item {} (0: level): {} became {}", id, before.at(id), count);
    }
}

void JumpClock() {
    const time_t then = Session::Get().Clock().utcMilliseconds / 1000 +
                        OneOf({-400, -30, -2, -1, 1, 1, 3, 8, 30, 355}) * 86400L + Below(86400);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M", std::gmtime(&then));
    Do(fmt::format("clock {} {}", text, OneOf({"+00:00", "+00:00", "-11:00", "+13:00", "+05:30"})));
}

// Fails if the idle home shows other numbers than those saved. They get a moment to count up.
void CheckCounters() {
    constexpr const char* Check = "expect counters";
    try {
        RunLine(Check);
    } catch (const DriveFailure&) {
        Do("wait 1.5");
        Do(Check);
    }
}

void Choose(const char* command, std::initializer_list<const char*> choices) {
    Do(fmt::format("{} {}", command, OneOf(choices)));
}

void DragAnywhere() {
    const int x = Below(1080), y = Below(1920), toX = Below(1080), toY = Below(1920);
    Do(fmt::format("drag {} {} {} {} {}", x, y, toX, toY, OneOf({0.05, 0.2, 0.6})));
}

// Events that can happen on any screen.
const struct {
    int perMille;
    void (*happen)();
} Disturbances[] = {
    {4, Restart},
    {6, JumpClock},
    {20,
     [] {
         Choose("away", {"1", "40", "1801", "7200", "86400", "86400", "260000", "1300000"});
     }},
    {8,
     [] {
         Choose("set ads.video", {"watched", "watched", "late", "dismissed", "failed", "none", "ask"});
     }},
    {8,
     [] {
         Choose("set store.purchase", {"bought", "bought", "cancelled", "offline", "failed", "ask"});
     }},
    {2,
     [] {
         Choose("screen", {"1080 1920", "1080 2340", "1536 2048"});
     }},
    {62, [] { Do("key back"); }},
    {50, TapAnywhere},
    {40, DragAnywhere},
};

// Prefers targets it has tapped less often, and often taps again before the game has reacted.
void TapSomething(const std::vector<Target>& targets, std::map<std::string, int>& tapped) {
    const Target* target = &targets[size_t(Below(int(targets.size())))];
    const Target* other = &targets[size_t(Below(int(targets.size())))];
    if (tapped[other->path] < tapped[target->path]) std::swap(target, other);
    const Target* play = Named(targets, {"Contain/PlayBtn", "Contain/Play1Btn", "LevelBtn"});
    if (play && Below(5) == 0) target = play;
    tapped[target->path]++;
    TapTarget(*target);
    const int again = Below(10);
    if (again > 3) return;
    WaitFrames(OneOf({0, 0, 0, 2, 6, 14}));
    if (again == 3) return Do("key back");
    TapTarget(again == 2 ? *other : *target);
}

void ActAtRandom(const std::vector<Target>& targets, std::map<std::string, int>& tapped) {
    const int roll = Below(1000);
    int limit = 0;
    for (const auto& disturbance : Disturbances) {
        if (roll < (limit += disturbance.perMille)) return disturbance.happen();
    }
    if (IsTextWanted() && roll < 600) {
        const char* text = OneOf({"Anne", "\\b\\b", "\\n", "{0}%s<b>", "猫🐱é", "WWWWWWWWWWWWWWWWWWWWWWWWWWWW"});
        return Do(fmt::format("type \"{}\"", text));
    }
    if (MayShoot() && IsLed() && roll < 500) return TryGuideStep();
    if (MayShoot() && !IsLed() && roll < 235) return Do(Below(3) ? "win" : "lose");
    if (MayShoot() && !IsLed() && roll < 260) return Choose("energy", {"red", "orange", "blue", "green"});
    if (IsPlaying() && UIMgr::ViewCount() == 0 && roll < 700) return ShootAtRandom(MayShoot() && Below(4));
    if (targets.empty()) return WaitFrames(20);
    TapSomething(targets, tapped);
}

void Monkey(Arguments& arguments) {
    Chance.seed(unsigned(arguments.Number()));
    const int steps = int(arguments.Number());
    const std::initializer_list<int> paces[] = {{0, 0, 3, 8, 20, 45}, {0, 5, 15, 30, 45, 120}, {10, 40, 60, 90, 200}};
    const auto& pauses = paces[Below(3)];  // frames
    std::map<std::string, int> tapped;
    for (int step = 0, idle = 0; step < steps; step++) {
        if (IsQuitting()) Restart();
        const int level = Level();
        const std::vector<Target> targets = Targets();
        idle = targets.empty() ? idle + 1 : 0;
        if (idle > 25) return;  // perhaps stuck, which a restart would hide
        ActAtRandom(targets, tapped);
        WaitFrames(OneOf(pauses));
        if (IsLenient) continue;
        for (const auto& [id, count] : Holdings()) {
            if (count < 0) Fail("item {} has become {}", id, count);
        }
        if (Level() < level || Level() > level + 1) Fail("the level went from {} to {}", level, Level());
        CheckCounters();
    }
}

// One step of a player who wants to start the next level and dismisses whatever is in the way.
void GoOn(int tries) {
    const std::vector<Target> targets = Targets();
    const Target* target = nullptr;
    if (tries < 25 || Below(2)) {
        if (UIMgr::ViewCount() == 0) target = Named(targets, {"LevelBtn", "BonusBtn", "BottomBtnItem (2)"});
        if (!target)
            target = Named(targets, {"Contain/PlayBtn", "Contain/Play1Btn", "TreasureView(Clone)/PlayBtn", "Continue",
                                     "GetGiftBtn"});
        if (!target && Below(2)) target = Named(targets, {"Close", "CloseBtn", "Quit"});
    }
    if (!target && !targets.empty() && Below(5)) target = &targets[size_t(Below(int(targets.size())))];
    if (target) {
        TapTarget(*target);
    } else if (Below(3)) {
        TapAnywhere();
    } else {
        Do("key back");
    }
    QuitApplication(false);
    WaitFrames(60);
}

std::string Where() {
    std::string text = fmt::format("scene {}, {} popups", World::SceneName(), UIMgr::ViewCount());
    if (Cache.IsMainScene() && UIMgr::ViewCount() == 0 && Targets().empty()) text += ", nothing to tap";
    for (const std::string& reason : WhatBlocks()) text += ", " + reason;
    return text;
}

bool ShootsOnce() {
    const int before = BornBoxMgr::Instance().GetRemainNum();
    if (IsLed() && Below(2)) {
        TryGuideStep();
    } else {
        ShootAtRandom(true);
    }
    const bool hasShot =
        !IsPlaying() || BornBoxMgr::Instance().GetRemainNum() != before || !GameTypeMgr::Instance().StateIsPlayGame();
    for (int i = 0; i < 60 && IsPlaying() && !GameTypeMgr::Instance().StateIsPlayGame(); i++) WaitFrames(30);
    return hasShot;
}

// Checks that the game isn't stuck: the current level can be continued, home reached, and a level started.
void Survive(Arguments& arguments) {
    Chance.seed(unsigned(arguments.Number(1)));
    if (IsQuitting()) Do("start");
    Do("set ads.video watched");
    Do("set store.purchase bought");
    bool wasHome = false;
    for (int tries = 0; tries < 200; tries++) {
        wasHome |= Cache.IsMainScene();
        if (User().GetEnergy() == 0) Do("away 1800");
        if (LevelConfMgr::IsLevelMax(Level()) && tries > 60 && UIMgr::ViewCount() == 0 &&
            Named(Targets(), {"LevelBtn"}))
            return;  // past the last level there may be nothing to play
        if (!MayShoot() || tries % 4 == 3) {
            GoOn(tries);
            continue;
        }
        if (!ShootsOnce() || !MayShoot()) continue;
        if (wasHome) return;
        if (!IsLed()) Do("win");
    }
    Fail("stuck: {}", Where());
}

// A deterministic version, for reducing scripts: closing all popups must lead to the level or its button.
void Calm(Arguments&) {
    for (int tries = 0; tries < 45; tries++) {
        const std::vector<Target> targets = Targets();
        if (MayShoot() || (tries > 2 && UIMgr::ViewCount() == 0 && Named(targets, {"LevelBtn", "BonusBtn"}))) return;
        const Target* target = Named(targets, {"Close", "Continue", "CloseBtn", "GetGiftBtn", "BottomBtnItem (2)"});
        if (!targets.empty() && tries > 8 && tries % 2) target = &targets[size_t(tries / 2) % targets.size()];
        if (target) TapTarget(*target);
        if (!target && UIMgr::ViewCount() > 0) Do(tries % 4 ? "tap 540 1800" : "key back");
        WaitFrames(60);
    }
    Fail("stuck: scene {} {}", World::SceneName(), UIMgr::ViewCount() ? "under a popup" : "without a popup");
}

// Plays a number of levels by touch input only, while days pass. After 70 shots a win is forced.
void Live(Arguments& arguments) {
    Chance.seed(unsigned(arguments.Number()));
    for (int levels = int(arguments.Number()); levels > 0; levels--) {
        const auto progress = [] { return Level() + Inventory().GetPropNum(PropID::Medal); };
        const int before = progress();
        for (int tries = 0, shots = 0; progress() == before; tries++) {
            if (tries > 500) Fail("stuck: {}", Where());
            if (User().GetEnergy() == 0 && Cache.IsMainScene()) Do("away 7200");
            if (!MayShoot() || tries % 12 == 11) {
                const std::vector<Target> targets = Targets();
                if (Cache.IsMainScene() && !targets.empty() && tries < 40 && Below(3)) {
                    const Target* build = Below(2) ? Named(targets, {"TasksBtn"}) : nullptr;
                    TapTarget(build ? *build : targets[size_t(Below(int(targets.size())))]);
                    QuitApplication(false);
                    WaitFrames(70);
                } else {
                    GoOn(Below(40));
                }
            } else if (shots > 70 && !IsLed()) {
                Do("win");
            } else if (ShootsOnce()) {
                shots++;
            }
        }
        WaitFrames(60);
        CheckCounters();
        if (Below(4) == 0) Do(fmt::format("away {}", OneOf({3600, 40000, 86400, 200000})));
        // What the driver keeps for `expect` and `stats` would count as the game's memory.
        Session::Get().ForgetLogAndSounds();
        Session::Get().statistics = {};
        std::cout << "= level " << Level() << " MB " << MemoryInMegabytes() << std::endl;
    }
}

void Keep(Arguments& arguments) {
    SaveWriter().Finish();
    std::filesystem::copy(ProgramFolders().documents, arguments.Word(), std::filesystem::copy_options::recursive);
}

// A tap if the node can be reached now, else a wait of the same length.
void TouchIfReachable(Arguments& arguments) {
    const std::vector<Target> targets = Targets();
    const Target* target = Named(targets, {arguments.Word().c_str()});
    if (!target) return WaitFrames(4);
    TapTarget(*target);
}

// Fires a shot if a level is being played, and requires its round to end.
void PlayRound(Arguments&) {
    if (IsPlaying() && UIMgr::ViewCount() == 0) ShootsOnce();
    if (IsPlaying() && UIMgr::ViewCount() == 0 && !MayShoot()) Fail("stuck: {}", Where());
}

// Prints the view stack from the bottom up; "-": hidden, "*": frozen.
void PrintPopups(Arguments& arguments) {
    while (!arguments.IsEmpty()) std::cout << arguments.Word() << " => ";
    for (const ViewInfo& info : ViewStack::Instance().Views()) {
        std::cout << (info.View->node->IsActive() ? "" : "-") << info.ViewName << (info.View->IsFreeze() ? "* " : " ");
    }
    std::cout << "| " << Where() << std::endl;
}

void BeLenient(Arguments& arguments) {
    IsLenient = true;
    if (!arguments.IsEmpty()) Do("start " + arguments.Word());
}

const DriveCommand MonkeyCommands[] = {
    {"monkey", "SEED STEPS", Monkey},
    {"survive", "[SEED]", Survive},
    {"live", "SEED LEVELS", Live},
    {"calm", "", Calm},
    {"touch", "PATH", TouchIfReachable},
    {"round", "", PlayRound},
    {"editors", "", [](Arguments&) { Cache.IsWithTools = true; }},  // edited levels override the packaged ones
    {"popups", "[WORD]", PrintPopups},
    {"keep", "FOLDER", Keep},  // copies the saved files there
    {"lenient", "[SAVES]", BeLenient},
    {"try", "\"LINE\"", [](Arguments& arguments) { Try(arguments.Word()); }},
};

}  // namespace
