// Ball and element configs (BallConfig.json) and their registry. Levels refer to them by id; they never change after
// loading.
#pragma once
#include <string>
#include <vector>

#include "board/pieces/ball_types.h"
#include "core/singleton.h"
#include "engine/data/value.h"

struct BallConfig {
    BubbleType ClassType = BubbleType::None;
    int Id = 0;
    int Layer = 0;  // elements only: the highest is outermost, 0 can't be mounted
    EColorType ColorType = EColorType::None;
    int WipeEnergy = 0;       // also for a ball that falls
    int DropEnergy = 0;       // not used by the game
    std::vector<int> Params;  // meaning depends on the kind
    std::string _sprite, _editorPrefab, _prefab;
    std::string PrefabName;  // names its simpler template for low-end devices

    const std::string& Sp() const { return _sprite; }  // sprite name in the game atlas
    const std::string& EditorPfb() const { return _editorPrefab; }
    const std::string& Prefab() const { return _prefab; }
    void SetSprite(std::string sprite) { _sprite = std::move(sprite); }
    void SetPrefab(std::string prefab) { _prefab = std::move(prefab); }
    int Param(int otherwise = 0) const { return Params.empty() ? otherwise : Params[0]; }

    static constexpr int DefaultBall = 5;           // takes a colour of the level when it is placed
    static constexpr int RandGiftElementId = 9998;  // the box around a gift ball, derived from its config
    static constexpr int FirstRoundRandom = 16, LastRoundRandom = 19;  // the RoundRandom ball's colour cycle
};

class BallConfMgr : public Singleton<BallConfMgr> {
public:
    // Reads BallConfig.json and logs an error for each incomplete config. Later calls do nothing.
    void Init();
    void Init(const Value& table);
    bool IsInited() const { return !_totalConfigs.empty(); }

    const BallConfig* GetBallConfig(int id) const;  // null for an unknown id
    int GetLayer(int id) const;
    BubbleType GetBallType(int id) const;
    const std::vector<BallConfig>& TotalConfigs() const { return _totalConfigs; }
    // The key of an effect template that ball views share; "" when the registry doesn't list it.
    std::string GetBallEffectPrefab(const std::string& name) const;

    bool IsInPreview = false;

    // Not called by the game
    std::string GetBallSprite(int id) const;  // "" for an unknown id

private:
    std::vector<BallConfig> _totalConfigs;
    std::vector<int> _indexById;  // index in _totalConfigs by id, or -1
    std::vector<std::string> _ballEffects;
};

namespace BallConfClassify {
// The plain or fairy ball of a colour; null for other kinds.
const BallConfig* GetBubbleConfigByColor(BubbleType type, EColorType color);
}  // namespace BallConfClassify

// Config id of a colour's plain ball, which equals the colour's number; 0 for None.
constexpr int PlainBallId(EColorType color) {
    return int(color);
}
