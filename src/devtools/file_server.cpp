#include "devtools/file_server.h"

#include "core/log_help.h"
#include "core/platform_facts.h"
#include "core/string_util.h"
#include "engine/data/records.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"

namespace {

struct LevelPost {
    std::string level, name, content;
};

// "" where the service isn't set.
std::string Address(bool isRemote, const char* port, const std::string& path) {
    const std::string host = ServiceSettings().Text(isRemote ? "editor.host.remote" : "editor.host");
    return host.empty() ? "" : "http://" + host + ":" + port + "/" + path;
}

}  // namespace

void FileServer::Post(const std::string& level, const std::string& content) {
    const Settings& settings = StoredSettings();
    const std::string address = Address(settings.Int("SynSever") == 1, "8090", "file");
    if (address.empty()) return;
    const LevelPost post = {level, settings.Text("EditorName", Platform().model), content};
    Http().Send({address, "POST", PrintJson(WriteRecord(post)), "application/json"},
                [](const HttpAnswer& answer) { LogHelp::LogDebug(LogLabel::Editor, "Code:{}", answer.status); });
}

bool FileServer::Get(const std::string& folder, int level, bool isRemote, Delegate<void(const HttpAnswer&)> done) {
    const std::string address =
        Address(isRemote, "8091", StringUtil::UrlEncoded(folder) + "/" + std::to_string(level) + ".txt");
    if (!address.empty()) Http().Send({address}, std::move(done));
    return !address.empty();
}
