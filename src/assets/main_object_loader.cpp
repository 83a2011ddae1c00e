/*
 * Hands out cached instances that outlive scenes, loading one on the spot when a caller cannot
 * wait for the background queue. The cache, the queue and the key now loading must agree, so each
 * path here checks or updates them together.
 */
#include "assets/main_object_loader.h"

#include "core/log_help.h"

Ref<Node> AsynInstantiate::GetOrWaitObject(const std::string& key) {
    if (const Ref<Node>* held = _dicAssets.Find(key); held && *held) return *held;
    _dicAssets.erase(key);  // it may have been destroyed with a scene
    // A key already being loaded is not loaded a second time; GetOrWait below deals with it.
    if (key != _loadingKey) {
        _readySet.erase(key);
        LogHelp::LogWarning(LogLabel::System, "InstantiateSyn!!!!!!! {}  {}", key, GetRoot()->Name());
        AddAsset(key, Assets::LoadNow<Node>(key));
    }
    const Ref<Node> instance = GetOrWait(key);
    if (instance) instance->SetOn(true);
    return instance;
}

bool AsynInstantiate::AddAsset(const std::string& key, Ref<Node> instance) {
    // Checking first keeps a repeated key from reaching the base class.
    return !IsReady(key) && InstantiateGroup::AddAsset(key, instance);
}

void AsynInstantiate::Release(const std::string& key) {
    if (!IsReady(key)) return;
    ReleaseOne(key);
    if (key == _loadingKey) LogHelp::LogError(LogLabel::System, "Release in loading!!{}", key);
    if (_readySet.erase(key)) LogHelp::LogError(LogLabel::System, "Release in readying!!{}", key);
}

void AsynInstantiate::DestroyAll() {
    // The map is emptied before the first Destroy, so nothing can find a dying instance in it.
    for (const auto& [key, instance] : std::exchange(_dicAssets, {})) {
        if (instance) instance->Destroy();
    }
}

void MainObjectLoader::Recycle(bool isActive) {
    const Ref<Node>* held = _dicAssets.Find(Garden);
    if (!held || !*held) return;
    const Ref<Node> garden = *held;
    GetRoot()->SetOn(false);  // else an active garden would be drawn in the next scene
    garden->SetOn(isActive);
    garden->SetParent(GetRoot(), Keep::Local);
}
