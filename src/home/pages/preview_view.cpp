/*
 * Decides from the player's level whether an event's preview is due, and fills the popup that
 * shows it. ShowOnIcon labels the icon and prepares the picture ahead; Open slides the home UI
 * out, opens the popup and calls the given show method on it. Icon, popup and level check read the
 * same pair of levels through Levels.
 */
#include "home/pages/preview_view.h"

#include "assets/aab_define.h"
#include "assets/webp_async_loader.h"
#include "engine/scene/registered.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/pages/home_view.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<PreviewView> PreviewViewClass("PreviewView");

std::vector<int> Levels(const char* setting) {  // [first level, level after the last]
    const std::span<const int> known = GlobalConf::GetArray(setting);
    std::vector<int> levels(known.begin(), known.end());
    // Fills a short or empty setting with zeros, so both entries can be read. A pair of zeros
    // makes IsBefore false at every level.
    levels.resize(2);
    return levels;
}

bool IsBefore(const char* setting) {
    const std::vector<int> levels = Levels(setting);
    const int level = User().Level;
    // With {20, 25} the preview runs from level 20 to 24; at 25 the event itself unlocks.
    return level >= levels[0] && level < levels[1];
}

}  // namespace

bool PreviewHelper::IsInMagicPreviewLevel() {
    return IsBefore(GlobalConfig::MagicHatPreviewLevel);
}
bool PreviewHelper::IsInRacePreviewLevel() {
    return IsBefore(GlobalConfig::RacePreviewLevel);
}

void PreviewHelper::ShowOnIcon(Text& label, const char* setting, const char* picture) {
    label.SetKey("^icon_level", {std::to_string(Levels(setting)[1])});
    WebpAsyncLoader::Instance().TryPrepare(picture);
}

void PreviewHelper::Open(void (PreviewView::*show)()) {
    // If the UI is already out or on its way out, UIMoveOut drops the callback and no preview
    // opens.
    HomeView::Instance->UIMoveOut([show] {
        const auto preview = UIMgr::Instance->Open<PreviewView>("Preview");
        // The UI is sliding out by now, so it has to be brought back if there is no popup whose
        // closing could do it.
        if (!preview) return HomeView::Instance->UIMoveIn();
        (*preview.*show)();
    });
}

void PreviewView::StartInit() {
    BaseView::StartInit();
    InitButton("OkBtn", [this] { OnCloseClicked(); });
}

void PreviewView::ShowPreview(const char* picture, const char* key, std::vector<std::string> values) {
    _priviewImg->SetPicture(picture);
    _showTxt->SetKey(key, std::move(values));
}

void PreviewView::ShowMagicHatPreview() {
    ShowPreview(AABDefine::MagicHatPreview, "^hattreasures_preview",
                {std::to_string(Levels(GlobalConfig::MagicHatPreviewLevel)[1])});
}

void PreviewView::ShowRacePreview() {
    ShowPreview(AABDefine::RacePreview, "^breakout_preview_space",
                {std::to_string(Levels(GlobalConfig::RacePreviewLevel)[1])});
}

void PreviewView::ShowPiggyPreview() {
    ShowPreview(AABDefine::PiggyPreview, "^piggybankmany_preview", {});
}
