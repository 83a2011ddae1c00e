#include "foundation/tables/config_mgr.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/vl_language.h"
#include "engine/assets/assets.h"
#include "foundation/cache.h"
#include "foundation/neighbours.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "foundation/tables/level_conf.h"
#include "foundation/tables/level_conf_mgr.h"

namespace {

int PlayerLevel() {
    const int treasure = Neighbours::treasureLevel();
    return treasure > 0 ? treasure : User().Level;
}

}  // namespace

void ConfigMgr::Init() {
    for (const auto make : Listed) {
        const auto [target, table] = make(*this);
        *target = table;
        table->LoadFile();
    }
}

void ConfigMgr::InitAsync() {
    std::vector<std::string> files;
    for (const auto make : Listed) {
        const TableSlot slot = make(*this);
        _configModules[slot.table->GetName()] = slot;
        files.push_back(slot.table->GetFilePath());
    }
    const Loading<TextAsset> batch = Assets::LoadAll<TextAsset>(files);
    batch.WhenDone({this, [this, batch] {
                        const std::vector<Ref<TextAsset>> assets = batch.Results();
                        if (assets.empty()) LogError("the tables could not be loaded: {}", batch.Failure());
                        for (const Ref<TextAsset>& asset : assets) {
                            if (ConfigBase* table = GetConfigModule(asset->name)) {
                                table->ParseText(asset->text);
                                *_configModules[asset->name].target = _configModules[asset->name].table;
                            } else {  // Get loads it on first use instead
                                LogHelp::LogError(LogLabel::System, "ConfigMgr.OnLoadFileFinish Fail {}", asset->name);
                            }
                        }
                        batch.Release();
                        if (!assets.empty()) OnAllLoadingOk();
                    }});
}

ConfigBase* ConfigMgr::GetConfigModule(const std::string& name) const {
    const auto found = _configModules.find(name);
    return found == _configModules.end() ? nullptr : found->second.table.get();
}

void ConfigMgr::OnAllLoadingOk() {
    EnumEvent::Dispatch(EventDefine::ConfigInitCompleted);
}

std::shared_ptr<const LevelConf> ConfigMgr::LevelConf() {
    if (!_level) {
        if (Cache.IsMainScene() || Neighbours::isLevelReady()) {
            LoadCurLevelConf();
        } else {
            LoadLevelConf(1);
        }
    }
    return _level;
}

bool ConfigMgr::LoadLevelReadyGame(int level) {
    auto& user = User();
    if (user.ABTestData.TryGetABLevel()) user.Save();
    return LoadLevelFile(level, user.ABTestData.TestLevel == ABTestLevel::LevelB_New);
}

void ConfigMgr::LoadLevelConf(int level) {
    LogDebug("LoadLevelConf Level: {}", level);
    if (_level ? _level->Id != level : _unreadable != level) LoadLevelFile(level, false);
}

void ConfigMgr::LoadCurLevelConf() {
    const int level = PlayerLevel();
    if (!LevelConfMgr::IsLevelMax(level)) LoadLevelConf(level);
}

void ConfigMgr::CheckAndLoadConf() {
    if (!_level || _level->Id != PlayerLevel()) LoadCurLevelConf();
}

bool ConfigMgr::LoadLevelFile(int level, bool secondSet) {
    std::string error;
    _level = LevelConfMgr::LoadPlayable(level, secondSet, &error);
    _unreadable = _level ? 0 : level;
    if (!_level) LogError("LoadLevelReadyGame Fail:{} {}", level, error);
    return _level != nullptr;
}

void ConfigMgr::ClearLevelConf() {
    _level.reset();
    _unreadable = 0;
}

HardType ConfigMgr::GetLevelHard() {
    const auto level = LevelConf();
    return level ? level->HardType : HardType::Normal;
}

std::optional<GameType> ConfigMgr::GetConfGameType() {
    const auto level = LevelConf();
    return level ? std::optional(level->gameMold) : std::nullopt;
}

int ConfigMgr::GetAdditionalValue(HardType hardType) {
    constexpr int NewHardReward = 30;
    switch (hardType) {
        case HardType::SuperHard:
            return GlobalConf::GetInt(GlobalConfig::SuperHardAdditional);
        case HardType::Hard: {
            const bool old = !Setting().KeepsFirstPrices() && User().CompatibleData.OldGameGoldGet;
            return old ? GlobalConf::GetInt(GlobalConfig::HardAdditional) : NewHardReward;
        }
        default:
            return GlobalConf::GetInt(GlobalConfig::BaseLevelReward);
    }
}

int ConfigMgr::GetBuyPowerCost(int index) {
    constexpr int DefaultCost = 300;
    const bool old = User().CompatibleData.OldBuySkill;
    return GlobalConf::GetAt(old ? GlobalConfig::BuyPowerPrice : GlobalConfig::NewBuyPowerPrice, index, DefaultCost);
}

std::string ConfigMgr::GetISO() {
    return std::string(VLLanguage::GetCode(Setting().GetLanguage()));
}
