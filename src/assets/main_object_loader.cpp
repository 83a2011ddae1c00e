#include "assets/main_object_loader.h"

Ref<Node> MainObjectLoader::GetOrWaitObject(const std::string& key) {
    const bool wasReady = IsReady(key);
    const Ref<Node> instance = GetOrWait(key);
    if (instance && !wasReady) instance->SetOn(true);
    return instance;
}

void MainObjectLoader::Recycle(bool isOn) {
    const Ref<Node>* gate = _dicAssets.Find("GardenGate");
    if (!gate || !*gate) return;
    Park(*gate);
    (*gate)->SetOn(isOn);
}
