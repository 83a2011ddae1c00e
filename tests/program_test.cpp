// End-to-end tests of the shipped executable, with a window, real clocks and the network.
#include <gtest/gtest.h>

#include <csignal>

#include "engine/data/value.h"
#include "support/http_server.h"
#include "support/programs.h"
#include "support/temp_folder.h"

namespace {

namespace fs = std::filesystem;

// A copy of the game whose service settings name this time server. It finds its assets beside itself.
fs::path InstallCopy(const fs::path& folder, const std::string& timeServer) {
    fs::copy_file(BuildFolder() / "teacup", folder / "teacup");
    fs::create_directory(folder / "assets");
    for (const auto& entry : fs::directory_iterator(BuildFolder() / "assets")) {
        const fs::path to = folder / "assets" / entry.path().filename();
        if (to.filename() == "Config") {
            fs::copy(entry, to, fs::copy_options::recursive);
        } else {
            fs::create_symlink(entry, to);
        }
    }
    const fs::path file = folder / "assets/Config/Services.json";
    Value services = ParseJson(ReadFile(file).value());
    services.Set("time.url1", timeServer + "now");
    WriteFile(file, PrintJson(services));
    return folder / "teacup";
}

TEST(Program, PrintsItsHelpWithoutStarting) {
    for (const auto& [option, expected] : {std::pair("--help", 0), std::pair("--tool", 2)}) {
        const auto [exitCode, output] = RunProgram({"env", "SDL_VIDEODRIVER=none", BuildFolder() / "teacup", option});
        EXPECT_EQ(exitCode, expected) << option;
        EXPECT_NE(output.find("--tools"), output.npos) << output;
    }
}

TEST(Program, AsksTheTimeRefusesASecondCopyAndSavesWhenItIsEnded) {
    const TempFolder folder;
    const HttpServer server({HttpServer::Answer(200, R"({"servertimestamp": 1780000000000})")});
    const std::vector<std::string> command = {InstallCopy(folder.path, server.Url())};
    const std::vector<std::string> environment = {"SDL_VIDEODRIVER=offscreen", "SDL_AUDIODRIVER=dummy",
                                                  "XDG_DATA_HOME=" + folder / "data"};
    ChildProcess game(command, environment);
    for (int i = 0; i < 6000 && server.Asked().empty(); i++) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    ASSERT_TRUE(server.Asked().starts_with("GET /now"));

    const ProgramResult second = ChildProcess(command, environment).Wait();
    EXPECT_EQ(second.exitCode, 1);
    EXPECT_TRUE(second.output.find("already running") != std::string::npos) << second.output;

    game.Signal(SIGTERM);
    const auto [exitCode, output] = game.Wait();
    EXPECT_EQ(exitCode, 0) << output;
    EXPECT_EQ(output.find("error: "), output.npos) << output;
    EXPECT_TRUE(FileExists(folder / "data/teacup/save/db.user"));
}

}  // namespace
