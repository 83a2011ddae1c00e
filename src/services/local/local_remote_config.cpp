/*
 * Answers remote config requests from a JSON file in the save folder. Fetch reads the file into
 * `_fetched`, Activate copies that to `_active`, and GetValue looks there first and then in
 * `_defaults`, so fetched values stay unseen until they are activated. SetRemoteValues takes a
 * shorter way: it writes the file, then pushes the values straight into the running service.
 */
#include "core/vl_string.h"
#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "engine/platform/application.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "services/local/local_sdks.h"

namespace {

std::string File() {
    return ProgramFolders().documents + "/remote.json";
}

Value ReadValues() {  // null when the file is damaged
    std::string error;
    // A missing file counts as "{}" and gives an empty map; text that doesn't parse to a map is
    // logged and becomes null.
    Value values = ParseJson(ReadFile(File()).value_or("{}"), &error);
    if (values.IsMap()) return values;
    LogWarning("{} is damaged: {}", File(), error);
    return {};
}

class LocalRemoteConfig final : public RemoteConfigService, public Object {
public:
    void CheckDependencies(std::function<void(std::string)> done) override {
        const std::string status(Option() == "unavailable" ? "UnavailableOther" : Available);
        PostToMain([done, status] { done(status); });
    }
    void SetDefaults(const Value& defaults, std::function<void()> done) override {
        _defaults = defaults;
        PostToMain(done);
    }
    void Fetch(std::optional<int>, std::function<void()> done) override {
        _status = FetchStatus::Pending;
        if (Option() == "stall") return;
        const auto answer = [this, done] {
            // The option and the file are read when the delay ends, so a change made after the
            // call still counts. A damaged file ends like "failed", with null values and Failure.
            _fetched = Option() == "failed" ? Value() : ReadValues();
            _status = _fetched.IsNull() ? FetchStatus::Failure : FetchStatus::Success;
            done();
        };
        VLThread::RunOnMainThread({this, answer}, VLString::FloatValue(ServiceOption("remote.delay", "0")));
    }
    FetchStatus LastFetchStatus() const override { return _status; }
    void Activate(std::function<void()> done) override {
        _active = _fetched;
        PostToMain(done);
    }
    std::string GetValue(std::string_view key) const override {
        const Value& value = _active.Has(key) ? _active[key] : _defaults[key];
        // Text is returned without the quotes that JSON would add; numbers, lists and maps are
        // printed as JSON.
        return value.IsText() || value.IsNull() ? value.Text() : PrintJson(value);
    }

    void Push(const Value& values) {
        _defaults = FireBaseHelper::DefaultConf();
        // `_fetched` is set too, or a later Activate would bring back the older values.
        _active = _fetched = values;
    }

private:
    static std::string Option() { return ServiceOption("remote", "ok"); }

    Value _defaults, _fetched, _active;
    FetchStatus _status = FetchStatus::Pending;
};

}  // namespace

std::unique_ptr<RemoteConfigService> MakeLocalRemoteConfig() {
    return std::make_unique<LocalRemoteConfig>();
}

void SetRemoteValues(const Value& values) {
    auto* local = dynamic_cast<LocalRemoteConfig*>(&FireBaseHelper::Instance().Service());
    if (!local) return;
    WriteFile(File(), PrintJson(values.Members()));
    // Must come before OnActivated, so that GetValue already returns the new values by then.
    local->Push(values);
    FireBaseHelper::Instance().OnActivated();
}

void SetRemoteValue(const std::string& key, Value value) {
    Value values = ReadValues();
    values.Set(key, std::move(value));
    SetRemoteValues(values);
}
