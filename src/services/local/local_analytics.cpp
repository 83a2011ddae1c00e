// Stands in for the analytics service: every report is a line of "reports.jsonl" beside the saved files. When that has
// grown large it begins anew, and the one before is kept.
#include "services/local/local_analytics.h"

#include <fmt/core.h>

#include <cstdio>
#include <filesystem>

#include "core/time_util.h"
#include "engine/base/random.h"
#include "engine/platform/files.h"
#include "engine/platform/settings.h"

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

class LocalAnalytics final : public AnalyticsService {
public:
    LocalAnalytics() { Open("a"); }
    ~LocalAnalytics() override { Close(); }

    void Start(const std::string&, const std::string&) override {}
    void EnableLog(bool) override {}
    void EnableAutoTrack(bool) override {}
    void Track(std::string_view event, const Value& properties) override {
        Write({{"event", event}, {"properties", properties}});
    }
    std::string DistinctId() const override { return _id; }
    void ChangeUser(UserChange change, std::string_view property, const Value& value) override {
        Write({{"user", Changes[size_t(change)]}, {"property", property}, {"value", value}});
    }

private:
    void Write(Value::Map report) {
        if (_file && std::ftell(_file) > LargestFile) {
            Close();
            std::error_code ignored;
            std::filesystem::rename(_path, _path + ".old", ignored);
            Open("w");
        }
        if (!_file) return;
        report.insert(report.begin(), {{"time", TimeUtil::Now()}, {"id", _id}});
        std::fprintf(_file, "%s\n", PrintJson(std::move(report)).c_str());
        std::fflush(_file);
    }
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
    std::FILE* _file = nullptr;  // none where nothing can be written: reports are never worth a fault
};

}  // namespace

std::unique_ptr<AnalyticsService> MakeLocalAnalytics() {
    return std::make_unique<LocalAnalytics>();
}
