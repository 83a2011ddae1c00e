// Base class of the full-screen pages of the service stand-ins. The game is paused while one is open.
#pragma once
#include "engine/scene/component.h"
#include "ui/popups/escape_mgr.h"

class ServicePage : public Component, public IKeyEscapeEvent {
public:
    static Ref<Node> Open(const char* key);  // "View/AdPage". Null, with a log line, if the template is missing
    void Close() { node->Destroy(); }        // resumes the game

    void OnEnable() override;
    void OnDisable() override;
    bool OnEscapeClick() override { return true; }
};
