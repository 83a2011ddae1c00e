// Scenes that are built in code: their touches, and an object that the scene before hands over.
#pragma once
#include <any>
#include <set>

#include "engine/platform/input.h"
#include "engine/scene/component.h"

using VLTouch = Touch;  // the mouse counts as a finger

// Follows the fingers whose beginning it has taken.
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
    virtual void AwakeWithData(const std::any& dataObject) = 0;  // empty when there is none
};

namespace VLSceneManager {

void LoadScene(const std::string& sceneName);
void LoadScene(const std::string& sceneName, std::any dataObject);  // for the scene's VLSceneBase
const std::any& CachedParamObject();
void ClearCachedParamObject();

}  // namespace VLSceneManager
