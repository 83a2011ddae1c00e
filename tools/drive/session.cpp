/*
 * Runs the program inside the driver's own process, so that a script can start, step, stop and
 * restart it. The constructor installs a clock that moves only when told to, a fixed random seed,
 * and listeners that collect log lines and sounds. Start then points the program at a temporary
 * folder and launches it, and each Frame advances the clock and the world by a sixtieth of a
 * second. The Take methods remove what they find, so one log line or sound can't satisfy two
 * checks.
 */
#include "session.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <mutex>

#include "driver.h"
#include "engine/audio/audio_watch.h"
#include "engine/base/random.h"
#include "engine/graphics/letterbox.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/texture_atlas.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "engine/os/os.h"
#include "engine/platform/input.h"
#include "engine/scene/world.h"

namespace {

// Held by the log listener and by each method that touches `_log`, since lines may come from other
// threads.
std::mutex LogGuard;

}  // namespace

int MemoryInMegabytes() {
    // Shifting by 20 divides by 1048576 and drops the rest.
    return int(Os::MemoryInUse().resident >> 20);
}

// The process id in the folder's name keeps drivers that run side by side apart. The application
// is held by reference and has to outlive the session.
Session::Session(const Application& application, std::filesystem::path script)
    : _application(application),
      _script(std::move(script)),
      _folder(std::filesystem::temp_directory_path() / fmt::format("{}-drive-{}", application.folder, getpid())) {
    Current = this;
    auto clock = std::make_unique<SteppedClock>();
    // The device clock takes ownership below, so this plain pointer is kept to advance it.
    _clock = clock.get();
    SetDeviceClock(std::move(clock));
    SetBackgroundLockstep(true);
    SeedRandom(1);
    SetConsoleLevel(LogLevel::Error);
    ListenToLog([this](const LogLine& line) {
        const std::lock_guard lock(LogGuard);
        _log.push_back(line);
    });
    OnAudioPlayed().Add([this](const std::string& file) {
        const std::string name = std::filesystem::path(file).stem();
        _sounds.insert(name.substr(0, name.find("_step")));  // quick repeats play "NAME_step2"
        if (name.starts_with("music_")) _music = name;
    });
    OnAudioStopped().Add([this](const std::string&) { _music = "none"; });
}

// The program stops first, while its log is still heard. Then the painter has to let go of the
// renderer, and the log of a listener that captures `this`, before the members are destroyed. The
// error code keeps remove_all from throwing out of a destructor.
Session::~Session() {
    Stop();
    SetMeasuring(false);
    ListenToLog({});
    std::error_code ignored;
    std::filesystem::remove_all(_folder, ignored);
}

// The old run has to end before its folder is deleted or filled again.
void Session::Start(const std::string& saves) {
    Stop();
    QuitApplication(false);
    if (!saves.empty()) {
        std::filesystem::remove_all(_folder);
        // The reports lie in the folder just deleted, so the count of those to skip starts over.
        forgottenReports = 0;
    }
    std::filesystem::create_directories(_folder);
    if (!saves.empty() && saves != "fresh") {
        const auto from = _script.parent_path() / saves;
        if (!std::filesystem::is_directory(from)) Fail("there is no folder {}", from.string());
        std::filesystem::copy(from, _folder, std::filesystem::copy_options::recursive);
    }
    ProgramFolders().documents = _folder;
    ProgramFolders().persistent = _folder / "old";
    if (_isMeasuring) _renderer->Restart();  // a new process has no textures of the old one
    Painter::SetCulling(ServiceOption("drive.batching", "on") == "on");
    TextureAtlas::isSharing = ServiceOption("drive.atlases", "on") == "on";
    // Set before the launch, so that Stop also cleans up after a start that throws.
    _running = true;
    Letterbox::Start(Letterbox::Window());
    _application.start();
}

void Session::Stop() {
    // Makes a second call harmless: Start and the destructor call this whether or not the program
    // runs.
    if (!std::exchange(_running, false)) return;
    FinishBackground();  // a scene that is still loading must not open in the next run
    _application.stop();
    // Kept across the reset, so that the next run has the same screen.
    const Size screen = World::ScreenPixels();
    World::Reset();
    DropPosts();
    World::SetScreenPixels(screen);
    ResetInput();
}

// The program sees a sixtieth of a second pass however long the frame takes; the real time goes
// only to the statistics.
void Session::Frame() {
    _clock->Advance(1 / 60.);
    const auto start = std::chrono::steady_clock::now();
    World::RunFrame(1 / 60.);
    statistics.AddFrame(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
}

void Session::GoAway(double seconds) {
    OnApplicationPause()(true);
    // The whole absence passes in one step between pause and resume, with no frame run.
    _clock->Advance(seconds);
    OnApplicationPause()(false);
}

void Session::SetScreen(int width, int height) {
    const Size window = {float(width), float(height)};
    if (!_running) Letterbox::Start(window);
    Letterbox::Resize(window);
    if (_renderer) _renderer->Resize(width, height);
}

Renderer& Session::NeedRenderer() {
    if (!_renderer) {
        const Size screen = Letterbox::Window();
        _renderer = Renderer::Open({.width = int(screen.width), .height = int(screen.height), .visible = false});
        if (!_renderer) Fail("can't open a renderer");
    }
    return *_renderer;
}

void Session::SavePicture(const std::string& file) {
    Painter::SetRenderer(&NeedRenderer());
    const bool isSaved = Painter::SavePicture(file);
    // Gives the painter back its former state, and does so before a failure is reported.
    SetMeasuring(_isMeasuring);
    if (!isSaved) Fail("{} can't be written", file);
}

void Session::SetMeasuring(bool isMeasuring) {
    _isMeasuring = isMeasuring;
    Painter::SetDryRun(isMeasuring);
    Painter::SetRenderer(isMeasuring ? &NeedRenderer() : nullptr);  // drawing would only slow other scripts down
}

bool Session::TakeLog(const std::string& words) {
    const std::lock_guard lock(LogGuard);
    const auto found = std::ranges::find_if(_log, [&](const LogLine& l) { return l.text.find(words) != l.text.npos; });
    if (found == _log.end()) return false;
    _log.erase(found);
    return true;
}

std::string Session::TakeError() {
    const std::lock_guard lock(LogGuard);
    const auto found = std::ranges::find(_log, LogLevel::Error, &LogLine::level);
    if (found == _log.end()) return "";
    const std::string text = found->text;
    _log.erase(found);
    return text;
}

bool Session::TakeSound(const std::string& name) {
    // Taking out a node removes a single playback, where erasing by name would remove all of them.
    return bool(_sounds.extract(name));
}

void Session::ForgetLogAndSounds() {
    const std::lock_guard lock(LogGuard);
    // Errors stay, so that TakeError can still report them.
    std::erase_if(_log, [](const LogLine& line) { return line.level != LogLevel::Error; });
    _sounds.clear();
}
