#include "core/vl_date_online.h"

#include "core/keyed_archiver.h"
#include "core/singleton.h"
#include "core/time_util.h"
#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "engine/time/clocks.h"

namespace {

constexpr const char* Local = "local";
constexpr double Earliest = 946684800, Latest = 4102444800;  // 2000 and 2100: a server beyond them errs

class Fetcher : public Singleton<Fetcher> {
public:
    void Start(float timeout) {
        if (_running) return;
        _running = true;
        if (timeout > 0) _timeout = timeout;
        const Settings& settings = ServiceSettings();
        _urls = {settings.Text("time.url1"), settings.Text("time.url2"), settings.Text("time.url3"),
                 settings.Text("time.url4", Local)};
        if (LookRandom().Real() >= 0.7) std::swap(_urls[0], _urls[1]);  // so that the load is shared
        std::erase(_urls, "");
        AskNext();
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

    Listeners<double> success;
    Listeners<> failure;

private:
    void AskNext() {
        if (_urls.empty()) {
            VLThread::RunOnMainThread({this, &Fetcher::Fail});
        } else if (_urls.front() == Local) {
            VLThread::RunOnMainThread({this, [this] { Take(double(DeviceTime().UtcMilliseconds())); }});
        } else {
            HttpRequest request;
            request.url = _urls.front();
            request.timeout = _timeout;
            Http().Send(request, {this, &Fetcher::Read});
        }
    }
    void Read(const HttpAnswer& answer) {
        const Value json = answer.IsGood() ? ParseJson(answer.body) : Value();
        Take(VLDecoder(json).Decode("servertimestamp", -1.0));
    }
    void Take(double milliseconds) {
        const double seconds = milliseconds / 1000;
        if (!(seconds > Earliest && seconds < Latest)) {
            LogWarning("no time from {}", _urls.front());
            _urls.erase(_urls.begin());
            return AskNext();
        }
        _running = false;
        _updated = true;
        _serverThen = seconds;
        _deviceThen = VLDate::Timestamp();
        _bootThen = VLDateBoot::Timestamp();
        success(seconds);
    }
    void Fail() {
        _running = false;
        failure();
    }

    bool _running = false, _updated = false;
    double _serverThen = 0, _deviceThen = 0, _bootThen = 0;  // the three clocks at the last success
    float _timeout = 20;
    std::vector<std::string> _urls;  // still to ask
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
    Fetcher::Instance().success.AddOnce(listener);
}
void VLDateOnline::AddFailureListener(const Action& listener) {
    Fetcher::Instance().failure.AddOnce(listener);
}
