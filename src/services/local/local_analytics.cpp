// Local stand-ins for both analytics services. Each event is a line of "reports.jsonl" in the save folder; the file is
// rotated when it grows large.
#include <fmt/core.h>

#include <cstdio>
#include <filesystem>

#include "core/singleton.h"
#include "core/time_util.h"
#include "engine/base/random.h"
#include "engine/io/files.h"
#include "engine/platform/settings.h"
#include "foundation/analytics/analytics_service.h"
#include "services/local/local_sdks.h"
#include "services/sdk/app_analytics.h"

namespace {

constexpr long LargestFile = 4 << 20;
constexpr const char* Changes[] = {"set", "set_once", "add", "remove"};  // by UserChange

std::string InstallId() {
    constexpr const char* Key = "analyticsId";
    if (!StoredSettings().Has(Key)) {
        StoredSettings().Set(Key, fmt::format("{:08x}{:08x}", LookRandom().Next(), LookRandom().Next()));
        StoredSettings().Flush();
    }
    return StoredSettings().Text(Key);
}

class EventFile : public Singleton<EventFile> {
public:
    EventFile() { Open("a"); }
    ~EventFile() override { Close(); }
    const std::string& Id() const { return _id; }

    void Write(Value::Map entry) {
        if (_file && std::ftell(_file) > LargestFile) {
            Close();
            std::error_code ignored;
            std::filesystem::rename(_path, _path + ".old", ignored);
            Open("w");
        }
        if (!_file) return;
        entry.insert(entry.begin(), {{"time", TimeUtil::Now()}, {"id", _id}});
        std::fprintf(_file, "%s\n", PrintJson(std::move(entry)).c_str());
        std::fflush(_file);
    }

private:
    void Open(const char* mode) {
        std::error_code ignored;
        std::filesystem::create_directories(ProgramFolders().documents, ignored);
        _file = std::fopen(_path.c_str(), mode);
        if (_file) std::fseek(_file, 0, SEEK_END);
    }
    void Close() {
        if (_file) std::fclose(_file);
    }

    const std::string _id = InstallId();
    const std::string _path = ProgramFolders().documents + "/reports.jsonl";
    std::FILE* _file = nullptr;  // null if the file can't be opened; events are then dropped
};

class LocalAnalytics final : public AnalyticsService {
public:
    void Start(const std::string&, const std::string&) override {}
    void EnableLog(bool) override {}
    void EnableAutoTrack(bool) override {}
    void Track(std::string_view event, const Value& properties) override {
        EventFile::Instance().Write({{"event", event}, {"properties", properties}});
    }
    void ChangeUser(UserChange change, std::string_view property, const Value& value) override {
        EventFile::Instance().Write({{"user", Changes[size_t(change)]}, {"property", property}, {"value", value}});
    }
    std::string DistinctId() const override { return EventFile::Instance().Id(); }
};

class LocalAppAnalytics final : public AppAnalytics {
public:
    void LogEvent(std::string_view name, const Value::Map& parameters) override {
        EventFile::Instance().Write({{"event", name}, {"properties", parameters}, {"service", "app"}});
    }
};

}  // namespace

std::unique_ptr<AppAnalytics> MakeLocalAppAnalytics() {
    return std::make_unique<LocalAppAnalytics>();
}

std::unique_ptr<AnalyticsService> MakeLocalAnalytics() {
    return std::make_unique<LocalAnalytics>();
}
