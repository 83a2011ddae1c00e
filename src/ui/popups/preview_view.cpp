#include "ui/popups/preview_view.h"

#include "assets/aab_define.h"
#include "engine/scene/registered.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"

namespace {

const Registered<PreviewView> PreviewViewClass("PreviewView");

std::vector<int> Levels(const char* setting) {  // [first level, level after the last]
    const std::span<const int> known = GlobalConf::GetArray(setting);
    std::vector<int> levels(known.begin(), known.end());
    levels.resize(2);
    return levels;
}

bool IsBefore(const char* setting) {
    const std::vector<int> levels = Levels(setting);
    const int level = DataManager::Get<UserModule>().Level;
    return level >= levels[0] && level < levels[1];
}

}  // namespace

bool PreviewHelper::IsInMagicPreviewLevel() {
    return IsBefore(GlobalConfig::MagicHatPreviewLevel);
}
bool PreviewHelper::IsInRacePreviewLevel() {
    return IsBefore(GlobalConfig::RacePreviewLevel);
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
    ShowPreview("Preview/preview_bg_102", "^breakout_preview_space",
                {std::to_string(Levels(GlobalConfig::RacePreviewLevel)[1])});
}
