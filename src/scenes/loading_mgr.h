// From one scene to the next, behind a curtain. A request is ignored while another change is under way.
#pragma once
#include "engine/scene/routine.h"

class Node;

namespace LoadingMgr {

// The curtain falls over the old scene, which is left when it is closed.
void LoadMain();    // home, or the level editor when it tries a level
void LoadGame();    // the level that was made ready
void ReloadMain();  // from home: builds it again
void LoadLevelEditor();
void LoadEditorPage();
void ReadyOK();  // the curtain has closed

// The curtain alone, for changes within a scene.
void ShowLoadingView();                         // closed at once
Routine DropLoadingView();                      // ends when it has fallen
Routine HideLoadingViewByTime(double seconds);  // no sooner than this after it was shown
inline Routine HideLoadingView() {
    return HideLoadingViewByTime(0.8);
}
RoutineHandle DelayHideLoadingView(double seconds = 0.8);  // on the view manager, so it outlasts its caller
Ref<Node> OnLoadingViewEnter();                            // a curtain that belongs to the caller

void CoverScene(const Node& root);  // a new scene begins behind the closed curtain

}  // namespace LoadingMgr
