// Base classes for scenes built in code: touch callbacks, and data passed from the previous scene.
#pragma once
#include <any>
#include <set>

#include "engine/platform/input.h"
#include "engine/scene/component.h"

using VLTouch = Touch;  // the mouse counts as a finger

// Tracks each touch for which OnTouchBegan returned true.
class VLTouchHandler : public Component {
public:
    void OnFrame() override;

protected:
    virtual bool OnTouchBegan(const VLTouch&) { return true; }
    virtual void OnTouchMoved(const VLTouch&) {}
    virtual void OnTouchEnded(const VLTouch&) {}
    virtual void OnTouchCancelled(const VLTouch&) {}

private:
    std::set<int> _currentTouches;
};

class VLSceneBase : public VLTouchHandler {
public:
    void OnCreate() override;

protected:
    virtual void AwakeWithData(const std::any& dataObject) = 0;  // empty if no data was passed
};

namespace VLSceneManager {

void LoadScene(const std::string& sceneName);
void LoadScene(const std::string& sceneName, std::any dataObject);  // for the scene's VLSceneBase
const std::any& CachedParamObject();
void ClearCachedParamObject();

}  // namespace VLSceneManager
