#include "devtools/run_log.h"

#include "engine/base/log.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "support/player_test.h"
#include "support/scene_test.h"

namespace {

struct LogServer : HttpClient {
    void Send(const HttpRequest& request, Delegate<void(const HttpAnswer&)>) override { got.push_back(request); }
    void Poll() override {}
    std::vector<HttpRequest> got;
};

}  // namespace

TEST_F(PlayerTest, ErrorsReachTheLogServerOnce) {
    auto* server = new LogServer;
    SetHttp(std::unique_ptr<HttpClient>(server));
    ServiceSettings().Set("log.host", "logs");
    StoredSettings().Set("EditorName", "Anne");
    RunLog::Begin();
    LogWarning("the cat is late");
    LogError("the cat is gone");
    World::RunFrame(0.05);
    World::RunFrame(0.05);
    Cache.IsSendError = false;
    LogError("the dog is gone");
    World::RunFrame(0.05);

    ASSERT_EQ(server->got.size(), 1u);
    EXPECT_EQ(server->got[0].method + " " + server->got[0].url, "PUT http://logs:8100/log");
    EXPECT_EQ(server->got[0].body.find("0\nVersion:1.38.0\nuser:Anne\n"), 0u);
    EXPECT_NE(server->got[0].body.find("\nLogString:the cat is gone\n"), std::string::npos);
    EXPECT_NE(RunLog::Text().find("the cat is late\n"), std::string::npos);

    EXPECT_TRUE(Logged("the cat is gone") && Logged("the dog is gone"));
    ServiceSettings().Delete("log.host");
    StoredSettings().Delete("EditorName");
    SetHttp(MakeOfflineClient());
}
