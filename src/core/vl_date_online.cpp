#include "core/vl_date_online.h"

#include "core/singleton.h"
#include "core/time_util.h"
#include "core/vl_event.h"
#include "core/vl_json.h"
#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/platform/application.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"

namespace {

constexpr double Earliest = 946684800, Latest = 4102444800;  // 2000 to 2100; other times are rejected

class Fetcher : public Singleton<Fetcher> {
public:
    void Start(float timeout) {
        if (_running) return;
        _running = true;
        if (timeout > 0) _timeout = timeout;
        const Settings& settings = ServiceSettings();
        _urls = {settings.Text("time.url1"), settings.Text("time.url2"), settings.Text("time.url3"),
                 settings.Text("time.url4")};
        if (LookRandom().Real() >= 0.7) std::swap(_urls[0], _urls[1]);  // spreads the load
        std::erase(_urls, "");
        if (_urls.empty()) return UseDeviceClock();
        TryNextServer();
    }
    bool IsRunning() const { return _running; }
    bool IsUpdated() const { return _updated; }

    double Now() const {
        if (!_updated) {
            LogWarning("VLDateOnline: server date is not updated! return local date!");
            return VLDate::Timestamp();
        }
        const double boot = VLDateBoot::Timestamp();
        const bool hasBoot = boot > 0 && _bootThen > 0;
        return _serverThen + (hasBoot ? boot - _bootThen : VLDate::Timestamp() - _deviceThen);
    }

    VLEvent<double> success;
    VLEvent<> failure;

private:
    void UseDeviceClock() {
        constexpr float SlowSeconds = 5;
        const auto finish = [this] {  // rereads the option, so that a script can make a slow fetch fail
            if (ServiceOption("time", "answered") == "failed") return Fail();
            Succeed(VLDate::Timestamp());
        };
        VLThread::RunOnMainThread({this, finish}, ServiceOption("time", "answered") == "slow" ? SlowSeconds : 0);
    }
    void TryNextServer() {
        if (_urls.empty()) return Fail();
        Http().Send({.url = _urls.front(), .timeout = _timeout, .largest = 64 << 10}, {this, &Fetcher::Read});
    }
    void Read(const HttpResponse& response) {
        const Value json = response.IsGood() ? ParseJson(response.body) : Value();
        const double seconds = Json::TryToGetValue(json, "servertimestamp", -1.0) / 1000;
        if (seconds > Earliest && seconds < Latest) return Succeed(seconds);
        LogWarning("no time from {}", _urls.front());
        _urls.erase(_urls.begin());
        TryNextServer();
    }
    void Succeed(double seconds) {
        _running = false;
        _updated = true;
        _serverThen = seconds;
        _deviceThen = VLDate::Timestamp();
        _bootThen = VLDateBoot::Timestamp();
        success.Run(seconds);
    }
    void Fail() {
        _running = false;
        failure.Run();
    }

    bool _running = false, _updated = false;
    double _serverThen = 0, _deviceThen = 0, _bootThen = 0;  // the three clocks at the last success
    float _timeout = 20;
    std::vector<std::string> _urls;  // not tried yet
};

}  // namespace

void VLDateOnline::UpdateServerTime(float timeout) {
    Fetcher::Instance().Start(timeout);
}
bool VLDateOnline::IsUpdating() {
    return Fetcher::Instance().IsRunning();
}
bool VLDateOnline::IsUpdated() {
    return Fetcher::Instance().IsUpdated();
}
double VLDateOnline::ServerDate() {
    return Fetcher::Instance().Now();
}

void VLDateOnline::AddSuccessListener(const Delegate<void(double)>& listener) {
    Fetcher::Instance().success.AddListener(listener);
}
void VLDateOnline::AddFailureListener(const Action& listener) {
    Fetcher::Instance().failure.AddListener(listener);
}
void VLDateOnline::RemoveSuccessListener(const Delegate<void(double)>& listener) {
    Fetcher::Instance().success.RemoveListener(listener);
}
void VLDateOnline::RemoveFailureListener(const Action& listener) {
    Fetcher::Instance().failure.RemoveListener(listener);
}
