#include "board/pieces/ball_config.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/io/files.h"

namespace {

constexpr int MostRadial = 4;

// For kinds that switch to another config: what is missing for that, or null. Such a ball keeps its current config.
const char* MissingData(const BallConfig& config) {
    const int param = config.Param(-1);
    switch (config.ClassType) {
        case BubbleType::Radial:
            return param < 0 || param > MostRadial ? "a direction after its own" : nullptr;
        case BubbleType::RoundRandom:
            return config.Id < BallConfig::FirstRoundRandom || config.Id > BallConfig::LastRoundRandom ? "a next colour"
                                                                                                       : nullptr;
        case BubbleType::DoubleColorBall:
            return param < int(EColorType::Red) || param > int(EColorType::Green) ? "a second colour" : nullptr;
        default:
            return nullptr;
    }
}

}  // namespace

void BallConfMgr::Init() {
    if (IsInited()) return;
    std::string error;
    const Value table = ParseJson(ReadAsset("BallConfig.json").value_or(""), &error);
    if (!error.empty()) LogError("BallConfig.json: {}", error);
    Init(table);
}

void BallConfMgr::Init(const Value& table) {
    if (IsInited()) return;
    struct Table {
        std::vector<BallConfig> BallConfigs, ShellConfigs;
        std::vector<std::string> _ballEffects;
    } read;
    if (const std::string wrong = ReadRecord(table, read); !wrong.empty()) LogError("ball table: {} is wrong", wrong);
    _ballEffects = std::move(read._ballEffects);
    _totalConfigs = std::move(read.BallConfigs);
    _totalConfigs.insert(_totalConfigs.end(), read.ShellConfigs.begin(), read.ShellConfigs.end());
    const auto gift = std::find_if(_totalConfigs.begin(), _totalConfigs.end(),
                                   [](const BallConfig& config) { return config.ClassType == BubbleType::GiftBall; });
    if (gift != _totalConfigs.end()) {
        BallConfig box;
        box.Id = BallConfig::RandGiftElementId;
        box.ClassType = gift->ClassType;
        box.Layer = 2;
        box.SetSprite(gift->Sp());
        box.SetPrefab(gift->Prefab());
        _totalConfigs.push_back(std::move(box));
    }
    for (size_t i = 0; i < _totalConfigs.size(); i++) {
        const int id = _totalConfigs[i].Id;
        if (id < 0) continue;  // brushes of the level editor
        if (const char* lacks = MissingData(_totalConfigs[i])) LogError("ball {} lacks {}", id, lacks);
        if (size_t(id) >= _indexById.size()) _indexById.resize(size_t(id) + 1, -1);
        _indexById[size_t(id)] = int(i);
    }
}

const BallConfig* BallConfMgr::GetBallConfig(int id) const {
    if (size_t(id) >= _indexById.size() || _indexById[size_t(id)] < 0) return nullptr;
    return &_totalConfigs[size_t(_indexById[size_t(id)])];
}

std::string BallConfMgr::GetBallSprite(int id) const {
    const BallConfig* config = GetBallConfig(id);
    return config ? config->Sp() : "";
}

int BallConfMgr::GetLayer(int id) const {
    const BallConfig* config = GetBallConfig(id);
    return config ? config->Layer : 0;
}

BubbleType BallConfMgr::GetBallType(int id) const {
    const BallConfig* config = GetBallConfig(id);
    return config ? config->ClassType : BubbleType::None;
}

std::string BallConfMgr::GetBallEffectPrefab(const std::string& name) const {
    return std::ranges::find(_ballEffects, name) == _ballEffects.end() ? "" : name;
}

const BallConfig* BallConfClassify::GetBubbleConfigByColor(BubbleType type, EColorType color) {
    constexpr int RedFairyBall = 29;
    const BallConfMgr& registry = BallConfMgr::Instance();
    if (color == EColorType::None) return nullptr;
    if (type == BubbleType::Rezoru) return registry.GetBallConfig(PlainBallId(color));
    if (type == BubbleType::SpriteBall) return registry.GetBallConfig(RedFairyBall + int(color) - int(EColorType::Red));
    return nullptr;
}
