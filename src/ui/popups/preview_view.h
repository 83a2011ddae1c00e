// Preview popup for an event that unlocks a few levels later.
#pragma once
#include "engine/graphics/image.h"
#include "engine/text/text.h"
#include "ui/popups/base_view.h"

namespace PreviewHelper {

bool IsInMagicPreviewLevel();
bool IsInRacePreviewLevel();

}  // namespace PreviewHelper

class PreviewView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    void StartInit() override;
    void ShowMagicHatPreview();
    void ShowRacePreview();
    void ShowPiggyPreview() { ShowPreview("Preview/preview_bg_101", "^piggybankmany_preview", {}); }

private:
    void ShowPreview(const char* picture, const char* key, std::vector<std::string> values);

    Part<Image> _priviewImg{this, "PreviewBg"};
    Part<Text> _showTxt{this, "Text"};
};
