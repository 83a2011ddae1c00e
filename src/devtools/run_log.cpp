#include "devtools/run_log.h"

#include <mutex>
#include <vector>

#include "core/platform_facts.h"
#include "core/singleton.h"
#include "devtools/install.h"
#include "engine/base/log.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "engine/scene/component.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/level_conf.h"
#include "foundation/neighbours.h"
#include "foundation/user_module.h"
#include "level/game_data_mgr.h"

namespace {

constexpr size_t MostBytes = 1 << 20;

std::string LogServer() {
    const std::string host = ServiceSettings().Text("log.host");
    return host.empty() ? "" : "http://" + host + ":8100/log";
}

// Lines come from every thread.
class Listener : public Singleton<Listener> {
public:
    Listener() : _previous(ListenToLog([this](const LogLine& line) { Take(line); })) {}
    ~Listener() override { ListenToLog(_previous); }

    std::string Text() {
        const std::lock_guard lock(_guard);
        return _text;
    }
    std::vector<std::string> TakeErrors() {
        const std::lock_guard lock(_guard);
        return std::exchange(_errors, {});
    }

private:
    void Take(const LogLine& line) {
        if (_previous) _previous(line);
        const std::lock_guard lock(_guard);
        if (_text.size() > MostBytes) _text.erase(0, _text.find('\n', MostBytes / 2) + 1);
        _text += line.text + '\n';
        if (line.level == LogLevel::Error && Cache.IsSendError) _errors.push_back(line.text);
    }

    std::mutex _guard;
    std::string _text;
    std::vector<std::string> _errors;
    LogListener _previous;
};

std::string GetHead() {
    if (World::SceneName() == "Main") return fmt::format("[Main]:{}", DataManager::Get<UserModule>().Level);
    if (World::SceneName() != "Game") return "0";
    const auto level = ConfigMgr::Instance().LevelConf();
    return AskNeighbours().isLevelReady() ? fmt::format("[Game]:{}", GameDataMgr::Instance().Level)
                                          : fmt::format("[Editor]:{}", level ? level->Id : 0);
}

// Sends errors from the main thread. One that can't be sent is none: it would be sent again for ever.
class ErrorView final : public Component {
public:
    void OnFrame() override {
        for (const std::string& error : Listener::Instance().TakeErrors()) Upload(error);
    }

private:
    static void Upload(const std::string& error) {
        const std::string server = LogServer();
        if (server.empty()) return;
        const std::string report =
            fmt::format("{}\nVersion:{}\nuser:{}\ndevice:{}\nLogString:{}\nStackTrace:", GetHead(), Platform().version,
                        StoredSettings().Text("EditorName"), Platform().model, error);
        Http().Send({server, "PUT", report}, [](const HttpAnswer&) {});
    }
};

}  // namespace

void RunLog::Begin() {
    Listener::Instance();
    Node::Make("ErrorView", World::Resident())->Add<ErrorView>();
}

std::string RunLog::Text() {
    return Listener::Instance().Text();
}

void StartRunLog() {
    if (Cache.IsWithTools || !LogServer().empty()) RunLog::Begin();
}
