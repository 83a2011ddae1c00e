// Base class of the level editor's panels that choose balls. Each has its own palette.
#pragma once
#include "core/event_define.h"
#include "devtools/editor/level_editor.h"

class BallPanel : public Component {
public:
    void OnDisable() override;  // shows the board's palette again, unless another of these panels has opened

protected:
    static LevelEditor& Root() { return *LevelEditor::Instance; }
    // Calls `store` when a line of cells sends this event. Two panels listen to the same one; only the open one's lines
    // can have changed.
    void StoreOn(EventDefine event, Action store);
};
