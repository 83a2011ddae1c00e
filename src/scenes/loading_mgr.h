// Scene transitions behind a curtain (the loading screen). A request is ignored while a transition is in progress.
#pragma once
#include "engine/scene/routine.h"

class Node;
enum class SceneType;

namespace LoadingMgr {

// These drop the curtain over the old scene and leave that scene once it has closed.
void LoadMain();    // the home, or the level editor after a play test
void LoadGame();    // the prepared level
void ReloadMain();  // rebuilds the home, from the home
void LoadLevelEditor();
void LoadEditorPage();
void ReadyOK();                 // the curtain has closed
bool HasLeft(Ref<Node> scene);  // `scene` is gone, or a transition out of it has begun

// The curtain alone, for transitions within a scene.
void ShowLoadingView();                         // closed, without animation
Routine DropLoadingView();                      // animated; ends when it has closed
Routine HideLoadingViewByTime(double seconds);  // raises it no sooner than `seconds` after it was shown
bool IsLoadingViewOn();                         // false once it has risen
inline Routine HideLoadingView() {
    return HideLoadingViewByTime(0.8);
}
RoutineHandle DelayHideLoadingView(double seconds = 0.8);  // runs on UIMgr, so it outlives its caller
Ref<Node> OnLoadingViewEnter();                            // a new curtain, owned by the caller

// Starts a new scene behind the curtain if that was closed before, else behind the splash picture.
void CoverScene(const Node& root, SceneType before);
bool IsSceneCovered();  // until the curtain has risen or the splash has faded

}  // namespace LoadingMgr
