#include "devtools/file_server.h"

#include "core/log_help.h"
#include "core/string_util.h"
#include "engine/base/random.h"
#include "engine/data/records.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"

namespace {

struct LevelPost {
    std::string level, name, content;
};

// Empty if the host isn't configured.
std::string Address(bool isRemote, int port, const std::string& path) {
    const std::string host = ServiceSettings().Text(isRemote ? "editor.host.remote" : "editor.host");
    return host.empty() ? "" : fmt::format("http://{}:{}/{}", host, port, path);
}

void Upload(bool isRemote, const LevelPost& post, Delegate<void(const HttpResponse&)> done) {
    const std::string address = Address(isRemote, ServiceSettings().Int("editor.port.upload", 8090), "file");
    if (address.empty()) return;
    Http().Send({address, "POST", PrintJson(WriteRecord(post)), "application/json"}, std::move(done));
}

}  // namespace

std::string FileServer::DeviceIdentifier() {
    constexpr const char* Key = "deviceIdentifier";
    if (!StoredSettings().Has(Key)) {
        StoredSettings().Set(Key, fmt::format("{:08x}{:08x}", LookRandom().Next(), LookRandom().Next()));
        StoredSettings().Flush();
    }
    return StoredSettings().Text(Key);
}

void FileServer::Post(const std::string& level, const std::string& content) {
    const Settings& settings = StoredSettings();
    const std::string name = settings.Has("EditorName") ? settings.Text("EditorName") : DeviceIdentifier();
    Upload(settings.Int("SynSever") == 1, {level, name, content},
           [](const HttpResponse& response) { LogHelp::LogDebug(LogLabel::Editor, "Code:{}", response.status); });
}

void FileServer::PostRunLog(const std::string& text) {
    Upload(false, {"runtime", DeviceIdentifier(), text}, [](const HttpResponse&) {});
}

bool FileServer::Get(const std::string& folder, int level, bool isRemote, Delegate<void(const HttpResponse&)> done) {
    const std::string address = Address(isRemote, ServiceSettings().Int("editor.port.download", 8091),
                                        fmt::format("{}/{}.txt", StringUtil::MyEscapeURL(folder), level));
    if (!address.empty()) Http().Send({address}, std::move(done));
    return !address.empty();
}
