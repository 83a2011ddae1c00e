// Watches the back key and passes it to EscapeMgr. Lives on the root that survives scene changes.
#pragma once
#include "engine/scene/component.h"

class KeyCodeScript : public Component {
public:
    struct Fields {
        Ref<Node> testBigGo;
    } fields;
    void OnFrame() override;

    // Developer aids. Not called by the game
    void ChangeLanguage();         // to the next of the game's languages
    void OnCreateBigPropFinish();  // flies `testBigGo` to the lives bar

private:
    size_t _langIndex = 0;
};
