// Connects the game to the machine that it runs on, and starts the first scene.
#include <algorithm>
#include <random>

#include "core/platform_facts.h"
#include "core/singleton.h"
#include "core/vl_string.h"
#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/graphics/painter.h"
#include "engine/platform/application.h"
#include "engine/platform/file_writer.h"
#include "engine/platform/files.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/i18n.h"
#include "services/local/local_phone.h"
#include "ui/window_margins.h"
#include "wiring.h"

namespace {

PlatformFacts FindFacts() {
    PlatformFacts facts = IsDriven() ? PlatformFacts() : ReadPlatformFacts();
    facts.language = ServiceOption("device.language", facts.language);
    facts.safeTop = VLString::IntValue(ServiceOption("device.cutout", "0"));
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
        std::random_device chance;  // or every start would bring the same boards and prizes
        SeedRandom(uint64_t(chance()) << 32 | chance());
        SetHttp(MakeHttpClient());
    }
    SetPhone(MakeLocalPhone(!IsDriven()));
    InstallGame();
    Painter::SetMargins(PaintWindowMargins);
    Platform() = FindFacts();
    StoredSettings().Open(ProgramFolders().documents + "/settings.json");
    Cache = {};
    Cache.IsWithTools = std::ranges::count(ApplicationWords(), "--tools") || ServiceOption("tools", "off") == "on";
    I18N::ConnectLabels();
    SceneLoading("Splash").Activate();
}

void Stop() {
    StoredSettings().Flush();
    FreeSingletons();
    SaveWriter().Finish();
}

}  // namespace

int main(int count, char** words) {
    return RunApplication(count, words, {"Teacup Evenings", "teacup", Start, Stop});
}
