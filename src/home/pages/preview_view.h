// Preview of an event that unlocks a few levels later: on its home icon, and as a popup.
#pragma once
#include "engine/graphics/image.h"
#include "engine/text/text.h"
#include "ui/popups/base_view.h"

class PreviewView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    void StartInit() override;
    void ShowMagicHatPreview();
    void ShowRacePreview();

    // Not called by the game
    void ShowPiggyPreview();

private:
    void ShowPreview(const char* picture, const char* key, std::vector<std::string> values);

    Part<Image> _priviewImg{this, "PreviewBg"};
    Part<Text> _showTxt{this, "Text"};
};

namespace PreviewHelper {

bool IsInMagicPreviewLevel();
bool IsInRacePreviewLevel();
// The icon's label shows the level that unlocks the event; the popup's picture loads ahead.
void ShowOnIcon(Text& label, const char* setting, const char* picture);
void Open(void (PreviewView::*show)());

}  // namespace PreviewHelper
