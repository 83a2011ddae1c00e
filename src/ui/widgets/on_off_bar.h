// A switch. Its child "Lump" slides from one side to the other.
#pragma once
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "engine/ui/slider.h"

class OnOffBar final : public Component {
public:
    void SetChangeListener(Delegate<void(bool)> listener) { _onChange = std::move(listener); }  // for taps
    void SetOnOff(bool on);  // without animation or callback
    bool IsOn() const { return _status; }
    void OnCreate() override;

private:
    void OnOffClick();
    void Play(bool on);

    Part<Button> _button{this, ""};
    Part<Node> _lump{this, "Lump"};
    Part<Slider> _greenBar{this, "GreenBar"};
    Delegate<void(bool)> _onChange;
    float _defaultX = 0;  // where the knob stands while it is on
    bool _status = true;
};
