/*
 * Keeps remote values in a JSON file and hands the whole set to FireBaseHelper. The setters write
 * the file first and then activate what they wrote, while FetchRemoteConfig only reads it, in a
 * task for the main thread.
 */
#include "services/remote_values.h"

#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/platform/files.h"
#include "foundation/fire_base_helper.h"
#include "services/install.h"

namespace {

std::string File() {
    return ProgramFolders().documents + "/remote.json";
}

Value ReadValues() {
    const auto text = ReadFile(File());
    if (!text) return {};
    std::string error;
    Value values = ParseJson(*text, &error);
    if (!values.IsMap()) LogWarning("{} is damaged, its values don't count: {}", File(), error);
    return values;
}

void Change(Value values) {
    WriteFile(File(), PrintJson(values));
    FireBaseHelper::Instance().Activate(std::move(values));
}

}  // namespace

void SetRemoteValue(const std::string& key, Value value) {
    // The file is rewritten as a whole, so its other keys must be read first to survive.
    Value values = ReadValues();
    values.Set(key, std::move(value));
    Change(std::move(values));
}

void ForgetRemoteValues() {
    Change(Value::Map());
}

void FetchRemoteConfig() {
    VLThread::RunOnMainThread([] { FireBaseHelper::Instance().Activate(ReadValues()); });
}
