// Closes a tip or panel that is no popup of its own when the player presses beside it.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class BlankClick final : public Component {
public:
    Delegate<bool()> OnBlackClicked;                   // true: dealt with. Else the popup on top closes
    void SetAnyClick(bool any) { _isAnyClick = any; }  // a press on it counts too

    void SetBlackCallback(Delegate<bool()> call) { OnBlackClicked = std::move(call); }
    void CloseBlank();
    void OnFrame() override;

private:
    bool _isAnyClick = false;
};
