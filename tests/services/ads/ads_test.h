// Test fixture for ads.
#pragma once
#include <utility>

#include "engine/base/log.h"
#include "engine/platform/application.h"
#include "engine/platform/settings.h"
#include "home/home_test.h"
#include "services/local/local_sdks.h"

// A player with the local stand-ins of the ad services.
class AdsTest : public HomeTest {
protected:
    AdsTest() {
        _outer = ListenToLog([this](const LogLine& line) {
            constexpr std::string_view Prefix = "sdk: ";
            if (line.text.starts_with(Prefix)) _calls += line.text.substr(Prefix.size()) + "; ";
            if (_outer) _outer(line);
        });
        SetServiceOption("ads.video", "watched");
    }
    ~AdsTest() override {
        ListenToLog(_outer);
        for (const char* option : {"ads.video", "ads.consent", "ads.freeze", "ads.revenue", "remote"})
            SetServiceOption(option, "");
        StoredSettings().Delete("ads.consent");
    }
    void PlayOn(double seconds) {  // also advances the device clock
        for (double now = 0; now < seconds; now += 0.05) {
            clock->Advance(0.05);
            World::RunFrame(0.05);
        }
    }
    std::string Calls() { return std::exchange(_calls, ""); }  // SDK calls logged since the last Calls()

private:
    LogListener _outer;
    std::string _calls;
};
