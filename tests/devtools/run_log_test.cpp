#include "devtools/run_log.h"

#include <stdexcept>

#include "engine/base/log.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "foundation/saves/user_module.h"
#include "level/run/game_data_mgr.h"
#include "support/http_server.h"
#include "support/player_test.h"
#include "support/scene_test.h"

namespace {

class ErrorReports : public PlayerTest {
protected:
    ErrorReports() {
        SetHttp(MakeHttpClient());
        StoredSettings().Set("EditorName", "Anne");
    }
    ~ErrorReports() override {
        World::Reset();
        ServiceSettings().Delete("log.host");
        ServiceSettings().Delete("log.port");
        StoredSettings().Delete("EditorName");
        SetHttp(MakeOfflineClient());
    }
    static void ReportTo(const HttpServer& server) {
        ServiceSettings().Set("log.host", "127.0.0.1");
        ServiceSettings().Set("log.port", std::stoi(server.Url().substr(server.Url().rfind(':') + 1)));
        FileLog::Begin();
    }
    static bool Arrives(const HttpServer& server, const std::string& text) {
        for (int i = 0; i < 10000 && server.Asked().find(text) == std::string::npos; i++) {
            World::RunFrame(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return server.Asked().find(text) != std::string::npos;
    }
};

TEST_F(ErrorReports, EachErrorIsOneRequestWhateverTheResponse) {
    const HttpServer server(
        {HttpServer::Answer(200, ""), HttpServer::Answer(500, ""), "", HttpServer::Answer(200, "")});
    ReportTo(server);
    LogWarning("the cat is late");
    Cache.IsSendError = false;
    LogError("the dog is gone");
    Cache.IsSendError = true;
    EXPECT_TRUE(Logged("the dog is gone"));
    for (const std::string error : {"one", "two", "three", "four"}) {
        LogError("{}", error);
        EXPECT_TRUE(Logged(error));
        ASSERT_TRUE(Arrives(server, "\nLogString:" + error + "\nStackTrace:"));
    }

    const std::string asked = server.Asked();
    EXPECT_TRUE(asked.starts_with("PUT /log "));
    EXPECT_NE(asked.find("\r\n\r\n0\nVersion:1.38.0\nuser:Anne\ndevice:"), asked.npos);
    EXPECT_NE(asked.find("[0x"), asked.npos) << "no stack trace";
    for (const char* absent : {"Content-Type", "the cat", "the dog"}) EXPECT_EQ(asked.find(absent), asked.npos);
}

TEST_F(ErrorReports, TheHeaderNamesTheSceneAndLevel) {
    const std::string ok = HttpServer::Answer(200, "");
    const HttpServer server({ok, ok, ok});
    ReportTo(server);
    User().Level = 7;
    GameDataMgr::Instance().Level = 9;
    const struct {
        const char* scene;
        bool isReady;
        const char* head;
    } cases[] = {{"Main", false, "[Main]:7\n"}, {"Game", true, "[Game]:9\n"}, {"Game", false, "[Editor]:"}};
    for (const auto& [scene, isReady, head] : cases) {
        World::SwitchScene(scene, [](Ref<Node>) {});
        World::RunFrame(0.001);
        GameDataMgr::Instance().IsReady = isReady;
        LogError("the cup broke");
        EXPECT_TRUE(Logged("the cup broke"));
        EXPECT_TRUE(Arrives(server, head)) << head;
    }
}

TEST_F(ErrorReports, AnUnhandledExceptionIsSentBeforeTheProgramEnds) {
    const HttpServer server({HttpServer::Answer(200, ""), HttpServer::Answer(200, "")});
    ReportTo(server);
    const auto crash = [](const char* message) {
        try {
            throw std::out_of_range(message);
        } catch (...) {
            std::terminate();
        }
    };
    Cache.IsSendError = false;
    EXPECT_DEATH(crash("quiet"), "");
    EXPECT_EQ(server.Asked(), "");
    Cache.IsSendError = true;
    EXPECT_DEATH(crash("no such cup"), "");
    EXPECT_TRUE(
        Arrives(server, "0\nexception_type: std::out_of_range <br> exception_message: no such cup <br> stack_"));
}

TEST_F(ErrorReports, TheToolsKeepTheRunLogInAFile) {
    EXPECT_EQ(FileLog::GetLog(), "");
    Cache.IsWithTools = true;
    FileLog::Begin();
    LogWarning("the cat is late");
    EXPECT_EQ(FileLog::GetLog(), "the cat is late\n");
}

}  // namespace
