// The level editor against a file server: valid, invalid and missing responses.
#include "devtools/editor/level_editor.h"
#include "devtools/file_server.h"
#include "engine/assets/template.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/tables/level_conf_mgr.h"
#include "scenes/loading_mgr.h"
#include "support/baked_assets.h"
#include "support/expect_log.h"
#include "support/http_server.h"
#include "support/player_test.h"

namespace {

class EditorAndServer : public PlayerTest {
protected:
    EditorAndServer() {
        Cache.IsWithTools = true;
        StoredSettings() = {};
        SetHttp(MakeHttpClient());
        ServiceSettings().Set("editor.host", "127.0.0.1");
        World::SwitchScene("LevelEditor",
                           [](Ref<Node> root) { Template::Find("Scene/LevelEditor")->Root().CopyOnto(*root); });
        for (int i = 0; i < 2; i++) World::RunFrame(0.01);
    }
    ~EditorAndServer() override {
        World::Reset();
        SetHttp(MakeOfflineClient());
        Cache = {};
        for (const char* key : {"editor.host", "editor.port.upload", "editor.port.download"})
            ServiceSettings().Delete(key);
    }
    static void Use(const char* setting, const HttpServer& server) {
        ServiceSettings().Set(setting, std::stoi(server.Url().substr(server.Url().rfind(':') + 1)));
    }
    static bool Await(const std::function<bool()>& isSo) {
        for (int i = 0; i < 10000; i++) {
            if (isSo()) return true;
            Http().Poll();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }
    const BakedAssets assets;
};

TEST_F(EditorAndServer, OnlyALevelIsRestoredAndThenUploaded) {
    const HttpServer uploads({HttpServer::Answer(500, "")});
    const HttpServer files({HttpServer::Answer(200, R"({"error":"not found"})"), HttpServer::Answer(404, ""), "",
                            HttpServer::Answer(200, R"({"Id":9,"ChessList":[{"Index":3,"Ids":[2]}]})")});
    Use("editor.port.upload", uploads);
    Use("editor.port.download", files);
    for (int refused = 0; refused < 3; refused++) {
        LevelEditor::Instance->RestoreFromServer(false, "anne");
        EXPECT_TRUE(Await([] { return Logged("Nothing is restored"); })) << refused;
        EXPECT_FALSE(LevelConfMgr::LoadPersistentFile(1));
    }
    LevelEditor::Instance->RestoreFromServer(false, "anne");
    ASSERT_TRUE(Await([&] { return !uploads.Asked().empty(); }));
    EXPECT_TRUE(LoadingMgr::HasLeft(World::Scene()));  // to show the level, although a notice is still open
    EXPECT_TRUE(files.Asked().starts_with("GET /anne/1.txt"));
    EXPECT_EQ(LevelConfMgr::LoadPersistentFile(1)->ChessList.at(0).Index, 3);
    const std::string post = R"({"level":"1","name":")" + FileServer::DeviceIdentifier() + R"(","content":"{\"Id\":1,)";
    EXPECT_NE(uploads.Asked().find(post), std::string::npos) << uploads.Asked();
}

TEST_F(EditorAndServer, TheRunLogGoesToTheLocalHostUnderTheDevicesName) {
    const HttpServer uploads({HttpServer::Answer(200, "")});
    Use("editor.port.upload", uploads);
    StoredSettings().Set("SynSever", 1);
    StoredSettings().Set("EditorName", "Anne");
    FileServer::PostRunLog("a line");
    ASSERT_TRUE(Await([&] { return !uploads.Asked().empty(); }));
    EXPECT_TRUE(uploads.Asked().ends_with(R"({"level":"runtime","name":")" + FileServer::DeviceIdentifier() +
                                          R"(","content":"a line"})"));
}

}  // namespace
