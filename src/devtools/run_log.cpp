#include "devtools/run_log.h"

#include <cstdlib>
#include <exception>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <mutex>
#include <thread>
#include <vector>

#include "core/platform_facts.h"
#include "core/singleton.h"
#include "devtools/install.h"
#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/os/os.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "engine/scene/component.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/level_conf.h"
#include "level/run/game_data_mgr.h"

namespace {

std::string RunLogFile() {
    return ProgramFolders().documents + "/runtime.log";
}

std::string LogServer() {
    const Settings& services = ServiceSettings();
    const std::string host = services.Text("log.host");
    return host.empty() ? "" : fmt::format("http://{}:{}/log", host, services.Int("log.port", 8100));
}

// Call only while an exception is being handled.
std::string DescribeException() {
    std::string message;
    try {
        throw;
    } catch (const std::exception& error) {
        message = error.what();
    } catch (...) {  // other types have no message
    }
    return fmt::format("exception_type: {} <br> exception_message: {} <br> stack_trace: {} <br> ", Os::ExceptionClass(),
                       message, Os::Backtrace());
}

std::string GetHead() {
    if (World::SceneName() == "Main") return fmt::format("[Main]:{}", User().Level);
    if (World::SceneName() != "Game") return "0";
    const auto level = ConfigMgr::Instance().LevelConf();
    return GameDataMgr::Instance().IsReady ? fmt::format("[Game]:{}", GameDataMgr::Instance().Level)
                                           : fmt::format("[Editor]:{}", level ? level->Id : 0);
}

HttpRequest ErrorReport(const std::string& body) {
    return {LogServer(), "PUT", GetHead() + "\n" + body};
}

std::terminate_handler PreviousTerminate = nullptr;

// May run on any thread and no frame follows, so it uses its own HTTP client and blocks until the upload ends.
[[noreturn]] void UncaughtExceptionHandler() {
    std::set_terminate(PreviousTerminate);
    if (std::current_exception() && Cache.IsSendError && !LogServer().empty()) {
        HttpRequest report = ErrorReport(DescribeException());
        report.timeout = 3;
        bool isDone = false;
        const std::unique_ptr<HttpClient> client = MakeHttpClient();
        client->Send(report, [&isDone](const HttpResponse&) { isDone = true; });
        while (!isDone) {
            client->Poll();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }
    PreviousTerminate();
    std::abort();
}

// Log listener. Lines may arrive from any thread.
class LogHooks : public Singleton<LogHooks> {
public:
    LogHooks() {
        if (Cache.IsWithTools) {
            std::error_code error;
            std::filesystem::create_directories(ProgramFolders().documents, error);
            _file.open(RunLogFile());
        }
        _previous = ListenToLog([this](const LogLine& line) { HandleLog(line); });
        PreviousTerminate = std::set_terminate(UncaughtExceptionHandler);
    }
    ~LogHooks() override {
        std::set_terminate(PreviousTerminate);
        ListenToLog(_previous);
    }

    std::vector<std::string> TakeErrors() {
        const std::lock_guard lock(_guard);
        return std::exchange(_errors, {});
    }

private:
    void HandleLog(const LogLine& line) {
        if (_previous) _previous(line);
        const std::lock_guard lock(_guard);
        _file << line.text << std::endl;
        if (line.level != LogLevel::Error || !Cache.IsSendError) return;
        _errors.push_back(fmt::format("Version:{}\nuser:{}\ndevice:{}\nLogString:{}\nStackTrace:{}", Platform().version,
                                      _userName, Platform().model, line.text, Os::Backtrace()));
    }

    const std::string _userName = StoredSettings().Text("EditorName");
    std::mutex _guard;
    std::ofstream _file;
    std::vector<std::string> _errors;
    LogListener _previous;
};

// Uploads errors from the main thread. A failed upload is not logged, since that error would be uploaded in turn.
class ErrorView final : public Component {
public:
    void OnFrame() override {
        for (const std::string& error : LogHooks::Instance().TakeErrors()) Upload(error);
    }

private:
    static void Upload(const std::string& body) {
        if (!LogServer().empty()) Http().Send(ErrorReport(body), [](const HttpResponse&) {});
    }
};

}  // namespace

void FileLog::Begin() {
    LogHooks::Instance();
    Node::Make("ErrorView", World::Resident())->Add<ErrorView>();
}

std::string FileLog::GetLog() {
    std::ifstream file(RunLogFile());
    return {std::istreambuf_iterator<char>(file), {}};
}

void StartRunLog() {
    if (Cache.IsWithTools || !LogServer().empty()) FileLog::Begin();
}
