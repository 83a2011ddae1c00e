// A page that a service lays over everything, as the system would do it: the game stands still behind it.
#pragma once
#include "engine/scene/component.h"
#include "ui/escape_mgr.h"

class ServicePage : public Component, public IKeyEscapeEvent {
public:
    static Ref<Node> Open(const char* key);  // "View/AdPage". None, and a line in the log, when there is none
    void Close() { node->Destroy(); }        // the game goes on

    void OnEnable() override;
    void OnDisable() override;
    bool OnEscapeClick() override { return true; }
};
