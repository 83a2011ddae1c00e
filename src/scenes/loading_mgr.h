// From one scene to the next, behind a curtain. Who asks while the last change is still under way isn't heard.
#pragma once
#include "engine/scene/routine.h"

class Node;

namespace LoadingMgr {

void LoadMain();  // home, or the level editor when it tries a level
void LoadGame();  // the level that was made ready
void LoadLevelEditor();
void LoadEditorPage();

// The curtain alone, for changes within a scene. It stays for so many seconds at least.
void ShowLoadingView();
Routine HideLoadingView(double seconds = 0.8);
Ref<Node> OnLoadingViewEnter();  // one that belongs to who asked

}  // namespace LoadingMgr
