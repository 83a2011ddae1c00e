#include "core/unused/vl_scene.h"

#include "core/singleton.h"
#include "engine/assets/assets.h"

namespace {

struct Handover : Singleton<Handover> {
    std::any object;
};

}  // namespace

void VLTouchHandler::OnFrame() {
    for (const Touch& touch : GameInput().touches) {
        if (touch.phase == TouchPhase::Began) {
            _currentTouches.erase(touch.id);
            if (OnTouchBegan(touch)) _currentTouches.insert(touch.id);
        } else if (_currentTouches.contains(touch.id)) {
            if (touch.phase == TouchPhase::Moved) OnTouchMoved(touch);
            if (touch.phase == TouchPhase::Ended) OnTouchEnded(touch);
            if (touch.phase == TouchPhase::Cancelled) OnTouchCancelled(touch);
            if (!touch.IsDown()) _currentTouches.erase(touch.id);
        }
    }
}

void VLSceneBase::OnCreate() {
    AwakeWithData(VLSceneManager::CachedParamObject());
    VLSceneManager::ClearCachedParamObject();
}

void VLSceneManager::LoadScene(const std::string& sceneName) {
    SceneLoading(sceneName).Activate();
}

void VLSceneManager::LoadScene(const std::string& sceneName, std::any dataObject) {
    Handover::Instance().object = std::move(dataObject);
    LoadScene(sceneName);
}

const std::any& VLSceneManager::CachedParamObject() {
    return Handover::Instance().object;
}

void VLSceneManager::ClearCachedParamObject() {
    Handover::Instance().object.reset();
}
