// The driven program: its folders, clock, log and pictures.
#pragma once
#include <filesystem>
#include <memory>
#include <set>

#include "engine/base/log.h"
#include "engine/graphics/renderer.h"
#include "engine/platform/application.h"
#include "engine/time/clocks.h"
#include "statistics.h"

int MemoryInMegabytes();

class Session {
public:
    Session(const Application& application, std::filesystem::path script);
    ~Session();
    static Session& Get() { return *Current; }

    // "": where it was, "fresh", or a folder beside the script, which stays as it is.
    void Start(const std::string& saves);
    void Frame();
    void GoAway(double seconds);  // nobody sees the program meanwhile
    bool IsRunning() const { return _running; }
    void SetScreen(int width, int height);
    void SavePicture(const std::string& file);
    void SetMeasuring(bool isMeasuring);  // every frame loads its pictures and builds its draw list
    FrameStatistics statistics;

    SteppedClock& Clock() { return *_clock; }
    bool TakeLog(const std::string& words);   // whether a line held them; it is forgotten then
    std::string TakeError();                  // one that nobody expected
    bool TakeSound(const std::string& name);  // whether it was played; it is forgotten then
    void ForgetLogAndSounds();                // but not errors
    size_t forgottenReports = 0;              // conditions skip so many

private:
    void Stop();
    Renderer& NeedRenderer();

    static inline Session* Current = nullptr;
    const Application& _application;
    const std::filesystem::path _script, _folder;
    SteppedClock* _clock;
    std::unique_ptr<Renderer> _renderer;  // once there is something to draw
    std::vector<LogLine> _log;
    std::multiset<std::string> _sounds;  // their files
    bool _running = false, _isMeasuring = false;
};
