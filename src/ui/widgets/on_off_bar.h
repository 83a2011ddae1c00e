// On/off switch widget. Its knob, the child "Lump", slides from side to side.
#pragma once
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"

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
    Part<Image> _greenBar{this, "GreenBar"};
    Delegate<void(bool)> _onChange;
    float _defaultX = 0;  // the knob's x while on
    bool _status = true;
};
