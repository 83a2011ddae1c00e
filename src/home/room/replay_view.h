// Replays how a finished room was built, over the whole screen. MainLoader holds the room.
#pragma once
#include "engine/scene/component.h"
#include "ui/popups/escape_mgr.h"

class ReplayView final : public Component, public IKeyEscapeEvent {
public:
    struct Fields {
        Ref<Node> close;
    } fields;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    bool OnEscapeClick() override;

private:
    Routine Play();
    Routine ShowClose();
    void OnCloseClick();

    Ref<Node> _area;
};
