// The program under the driver's control: its folders, clock, log and screenshots.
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

    // `saves`: "" keeps the saved files, "fresh" deletes them; anything else is a folder beside the script to copy.
    void Start(const std::string& saves);
    void Frame();
    void GoAway(double seconds);  // sends the program to the background for that long
    bool IsRunning() const { return _running; }
    void SetScreen(int width, int height);
    void SavePicture(const std::string& file);
    void SetMeasuring(bool isMeasuring);  // every frame loads its pictures and builds its draw list
    FrameStatistics statistics;

    SteppedClock& Clock() { return *_clock; }
    bool TakeLog(const std::string& words);   // consumes a log line that contains them, if any
    std::string TakeError();                  // consumes the first logged error, or returns ""
    bool TakeSound(const std::string& name);  // consumes one playback of it, if any
    const std::string& Music() const { return _music; }
    void ForgetLogAndSounds();    // but not errors
    size_t forgottenReports = 0;  // analytics events that conditions skip

private:
    void Stop();
    Renderer& NeedRenderer();

    static inline Session* Current = nullptr;
    const Application& _application;
    const std::filesystem::path _script, _folder;
    SteppedClock* _clock;
    std::unique_ptr<Renderer> _renderer;  // opened on first use
    std::vector<LogLine> _log;
    std::multiset<std::string> _sounds;  // their names
    std::string _music = "none";         // what plays now
    bool _running = false, _isMeasuring = false;
};
