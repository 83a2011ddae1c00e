// A switch. Its child "Lump" slides from one side to the other.
#pragma once
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "engine/ui/slider.h"

class OnOffBar final : public Component {
public:
    Delegate<void(bool)> OnChange;  // the player has switched it
    void SetOnOff(bool on);         // at once, without a word
    bool IsOn() const { return _status; }
    void OnCreate() override;

private:
    void OnOffClick();

    Part<Button> _button{this, ""};
    Part<Node> _lump{this, "Lump"};
    Part<Slider> _greenBar{this, "GreenBar"};
    float _defaultX = 0;  // where the knob stands while it is on
    bool _status = true;
};
