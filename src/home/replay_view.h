// How a finished room was built, over the whole screen.
#pragma once
#include "engine/scene/component.h"
#include "ui/escape_mgr.h"

class ReplayView final : public Component, public IKeyEscapeEvent {
public:
    struct Fields {
        Ref<Node> close;
    } fields;
    static void Show(int area);

    void OnCreate() override;
    void OnDisable() override;
    bool OnEscapeClick() override;

private:
    Routine Play(int area);

    Ref<Node> _room;
};
