#include "board/ball_config.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/platform/files.h"

namespace {

constexpr int FirstRoundRandom = 16, LastRoundRandom = 19, MostRadial = 4;

// What a record lacks that changes into others. Its ball keeps the present one.
const char* WhatLacks(const BallConfig& config) {
    const int param = config.Param(-1);
    switch (config.ClassType) {
        case BubbleType::Radial:
            return param < 0 || param > MostRadial ? "a direction after its own" : nullptr;
        case BubbleType::RoundRandom:
            return config.Id < FirstRoundRandom || config.Id > LastRoundRandom ? "a next colour" : nullptr;
        case BubbleType::DoubleColorBall:
            return param < int(EColorType::Red) || param > int(EColorType::Green) ? "a second colour" : nullptr;
        default:
            return nullptr;
    }
}

}  // namespace

void BallConfMgr::Init() {
    if (!IsInited()) Init(ParseJson(ReadAsset("BallConfig.json").value_or("")));
}

void BallConfMgr::Init(const Value& table) {
    if (IsInited()) return;
    struct Table {
        std::vector<BallConfig> BallConfigs, ShellConfigs;
    } read;
    if (const std::string wrong = ReadRecord(table, read); !wrong.empty()) LogError("ball table: {} is wrong", wrong);
    _totalConfigs = std::move(read.BallConfigs);
    _totalConfigs.insert(_totalConfigs.end(), read.ShellConfigs.begin(), read.ShellConfigs.end());
    const auto gift = std::find_if(_totalConfigs.begin(), _totalConfigs.end(),
                                   [](const BallConfig& config) { return config.ClassType == BubbleType::GiftBall; });
    if (gift != _totalConfigs.end()) {
        BallConfig box;
        box.Id = BallConfig::RandGiftElementId;
        box.ClassType = gift->ClassType;
        box.Layer = 2;
        box._sprite = gift->_sprite;
        box._prefab = gift->_prefab;
        _totalConfigs.push_back(std::move(box));
    }
    for (size_t i = 0; i < _totalConfigs.size(); i++) {
        const int id = _totalConfigs[i].Id;
        if (id < 0) continue;  // brushes of the level editor
        if (const char* lacks = WhatLacks(_totalConfigs[i])) LogError("ball {} lacks {}", id, lacks);
        if (size_t(id) >= _places.size()) _places.resize(size_t(id) + 1, -1);
        _places[size_t(id)] = int(i);
    }
}

const BallConfig* BallConfMgr::GetBallConfig(int id) const {
    if (size_t(id) >= _places.size() || _places[size_t(id)] < 0) return nullptr;
    return &_totalConfigs[size_t(_places[size_t(id)])];
}

int BallConfMgr::GetLayer(int id) const {
    const BallConfig* config = GetBallConfig(id);
    return config ? config->Layer : 0;
}

BubbleType BallConfMgr::GetBallType(int id) const {
    const BallConfig* config = GetBallConfig(id);
    return config ? config->ClassType : BubbleType::None;
}

const BallConfig* BallConfMgr::GetBubbleConfigByColor(BubbleType type, EColorType color) const {
    if (color == EColorType::None) return nullptr;
    if (type == BubbleType::Rezoru) return GetBallConfig(PlainBallId(color));
    if (type == BubbleType::SpriteBall) return GetBallConfig(28 + int(color));
    return nullptr;
}
