#include "devtools/file_server.h"

#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "support/expect_log.h"
#include "support/player_test.h"

namespace {

class FileServers : public PlayerTest {
protected:
    struct Client : HttpClient {
        std::vector<HttpRequest> sent;
        Delegate<void(const HttpResponse&)> answer;  // of the last request
        void Send(const HttpRequest& request, Delegate<void(const HttpResponse&)> done) override {
            sent.push_back(request);
            answer = std::move(done);
        }
        void Poll() override {}
    };
    FileServers() {
        auto made = std::make_unique<Client>();
        http = made.get();
        SetHttp(std::move(made));
        StoredSettings() = {};
    }
    ~FileServers() override {
        SetHttp(MakeOfflineClient());
        StoredSettings() = {};
        for (const char* key : {"editor.host", "editor.host.remote"}) ServiceSettings().Delete(key);
    }
    Client* http;
};

TEST_F(FileServers, NothingIsSentWithoutAHost) {
    FileServer::Post("12", "{}");
    EXPECT_FALSE(FileServer::Get("anne", 12, false, {}));
    ServiceSettings().Set("editor.host", "desk");
    EXPECT_FALSE(FileServer::Get("anne", 12, true, {}));
    EXPECT_TRUE(http->sent.empty());
}

TEST_F(FileServers, UploadsCarryTheEditorName) {
    ServiceSettings().Set("editor.host", "desk");
    ServiceSettings().Set("editor.host.remote", "far.example");
    StoredSettings().Set("EditorName", "Anne");
    FileServer::Post("12", R"({"Id":12})");
    StoredSettings().Set("SynSever", 1);
    FileServer::Post("12", "{}");
    EXPECT_TRUE(FileServer::Get("Anne's new/../?x", 12, false, {}));
    ASSERT_EQ(http->sent.size(), 3u);
    EXPECT_EQ(http->sent[0].url, "http://desk:8090/file");
    EXPECT_EQ(http->sent[0].method, "POST");
    EXPECT_EQ(http->sent[0].contentType, "application/json");
    EXPECT_EQ(http->sent[0].body, R"({"level":"12","name":"Anne","content":"{\"Id\":12}"})");
    EXPECT_EQ(http->sent[1].url, "http://far.example:8090/file");
    EXPECT_EQ(http->sent[2].url, "http://desk:8091/Anne%27s%20new%2F..%2F%3Fx/12.txt");
}

TEST_F(FileServers, OnlyAnEditorsUploadLogsItsStatus) {
    ServiceSettings().Set("editor.host", "desk");
    HttpResponse failure;
    failure.status = 500;
    FileServer::PostRunLog("line");
    http->answer(failure);
    EXPECT_FALSE(Logged("Code:"));
    FileServer::Post("12", "{}");
    http->answer(failure);
    EXPECT_TRUE(Logged("Code:500"));
}

}  // namespace
