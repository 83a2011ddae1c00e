// Makes the services and starts the first scene. The only file that knows everybody.
#include "core/platform_facts.h"
#include "core/singleton.h"
#include "engine/platform/application.h"
#include "engine/platform/files.h"
#include "engine/platform/settings.h"
#include "engine/scene/world.h"

namespace {

void Start() {
    Platform() = ReadPlatformFacts();
    Platform().screenWidth = int(World::ScreenPixels().width);
    Platform().screenHeight = int(World::ScreenPixels().height);
    StoredSettings().Open(ProgramFolders().documents + "/settings.json");
}

void Stop() {
    StoredSettings().Flush();
    FreeSingletons();
}

}  // namespace

int main(int count, char** words) {
    return RunApplication(count, words, {"Teacup Evenings", "teacup", Start, Stop});
}
