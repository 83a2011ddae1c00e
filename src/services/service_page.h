// A full-screen page of a service stand-in. The game is paused behind it.
#pragma once
#include "engine/scene/component.h"
#include "ui/popups/escape_mgr.h"

class ServicePage : public Component, public IKeyEscapeEvent {
public:
    static Ref<Node> Open(const char* key);  // "View/AdPage". Null, with a log line, if the template is missing
    void Close() { node->Destroy(); }        // the game goes on

    void OnEnable() override;
    void OnDisable() override;
    bool OnEscapeClick() override { return true; }
};
