// Entry point: sets up the platform and opens the splash scene.
#include <algorithm>
#include <random>
#include <span>

#include "core/game_theme.h"
#include "core/platform_facts.h"
#include "core/singleton.h"
#include "core/vl_string.h"
#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/graphics/painter.h"
#include "engine/io/file_writer.h"
#include "engine/io/files.h"
#include "engine/platform/application.h"
#include "engine/platform/settings.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/i18n.h"
#include "foundation/tables/global_config.h"
#include "services/install.h"
#include "ui/window_margins.h"
#include "wiring.h"

namespace {

constexpr std::string_view Usage = R"(Usage: teacup [--tools] [URL]
Teacup Evenings, a bubble shooter.

  --tools     start in the developer tools: level editor, room editor, test panels
  --help, -h  show this text
  URL         a deep link to open once the game has started

Drag with the mouse to aim and release to shoot. Escape is the back key.
Progress is saved in ~/.local/share/teacup/save (or below $XDG_DATA_HOME); delete that folder to start over.
)";

PlatformFacts FindFacts() {
    PlatformFacts facts = IsDriven() ? PlatformFacts() : ReadPlatformFacts();
    facts.version = GlobalConfig::BundleVersion;
    facts.language = ServiceOption("device.language", facts.language);
    facts.safeTop = VLString::IntValue(ServiceOption("device.cutout", "0"));
    facts.memory = VLString::IntValue(ServiceOption("device.memory", ""), facts.memory);
    facts.screenWidth = int(World::ScreenPixels().width);
    facts.screenHeight = int(World::ScreenPixels().height);
    return facts;
}

void Start() {
    if (!Template::Find("Scene/Splash")) {
        LogError("the game's assets are missing from {}", ProgramFolders().assets);
        return FailApplication();
    }
    if (!IsDriven()) {
        std::random_device entropy;  // otherwise every session would get the same boards and prizes
        SeedRandom(uint64_t(entropy()) << 32 | entropy());
    }
    ConnectToOutside();
    InstallGame();
    Painter::SetMargins(PaintWindowMargins);
    Platform() = FindFacts();
    StoredSettings().Open(ProgramFolders().documents + "/settings.json");
    Cache = {};
    Cache.IsWithTools = std::ranges::count(ApplicationArguments(), "--tools") || ServiceOption("tools", "off") == "on";
    I18N::ConnectLabels();
    SceneLoading("Splash").Activate();
}

void Stop() {
    StoredSettings().Flush();
    FreeSingletons();
    SaveWriter().Finish();
}

}  // namespace

int main(int argc, char** argv) {
    for (const std::string_view argument : std::span(argv + 1, argv + argc)) {
        if (!argument.starts_with('-') || argument == "--tools") continue;
        const bool isAsked = argument == "--help" || argument == "-h";
        fmt::print(isAsked ? stdout : stderr, "{}", Usage);
        return isAsked ? 0 : 2;
    }
    CurrentTheme = GameTheme();
    return RunApplication(argc, argv, {"Teacup Evenings", "teacup", Start, Stop});
}
