// Stands in for the server of the remote values: they are the members of "remote.json" beside the saved files. A key
// that it lacks keeps the built-in default.
#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/platform/files.h"
#include "foundation/app_life_cycle.h"
#include "foundation/fire_base_helper.h"

namespace {

void ReadValues() {
    const std::string file = ProgramFolders().documents + "/remote.json";
    Value values;
    if (const auto text = ReadFile(file)) {
        std::string error;
        values = ParseJson(*text, &error);
        if (!values.IsMap()) LogWarning("{} is damaged, its values don't count: {}", file, error);
    }
    FireBaseHelper::Instance().Activate(std::move(values));
}

const AppHook Fetch(AppPhase::SplashStart, 20, [] { VLThread::RunOnMainThread(ReadValues); });

}  // namespace
