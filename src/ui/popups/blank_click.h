// Tap-outside detector for a tip or panel that is not a popup itself.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class BlankClick final : public Component {
public:
    Delegate<bool()> OnBlackClicked;                   // return true if handled; otherwise the top popup closes
    void SetAnyClick(bool any) { _isAnyClick = any; }  // a tap inside counts too

    void SetBlackCallback(Delegate<bool()> call) { OnBlackClicked = std::move(call); }
    void CloseBlank();
    static bool IsAnyOpen() { return _open > 0; }

    void OnEnable() override { _open++; }
    void OnFrame() override;
    void OnDisable() override { _open--; }

private:
    static inline int _open = 0;
    bool _isAnyClick = false;
};
