// The registry of ball and element records. Levels name balls by their ids; the records themselves never change.
#pragma once
#include <string>
#include <vector>

#include "board/pieces/ball_types.h"
#include "core/singleton.h"
#include "engine/data/value.h"

struct BallConfig {
    BubbleType ClassType = BubbleType::None;
    int Id = 0;
    int Layer = 0;  // of an element: the highest lies outermost, 0 can't be mounted
    EColorType ColorType = EColorType::None;
    int WipeEnergy = 0, DropEnergy = 0;
    std::vector<int> Params;  // each kind says what they mean
    std::string _sprite, _editorPrefab, _prefab, PrefabName;

    const std::string& Sp() const { return _sprite; }  // its picture's name in the game atlas
    const std::string& EditorPfb() const { return _editorPrefab; }
    const std::string& Prefab() const { return _prefab; }
    void SetSprite(std::string sprite) { _sprite = std::move(sprite); }
    void SetPrefab(std::string prefab) { _prefab = std::move(prefab); }
    int Param(int otherwise = 0) const { return Params.empty() ? otherwise : Params[0]; }

    static constexpr int DefaultBall = 5;           // takes a colour of the level when it is placed
    static constexpr int RandGiftElementId = 9998;  // the gift box around a gift ball, made from the gift ball's record
};

class BallConfMgr : public Singleton<BallConfMgr> {
public:
    // Reads BallConfig.json. Records that lack something are named in the log. Does nothing twice.
    void Init();
    void Init(const Value& table);
    bool IsInited() const { return !_totalConfigs.empty(); }

    const BallConfig* GetBallConfig(int id) const;  // none for an unknown id
    std::string GetBallSprite(int id) const;        // "" for an unknown id
    int GetLayer(int id) const;
    BubbleType GetBallType(int id) const;
    const std::vector<BallConfig>& TotalConfigs() const { return _totalConfigs; }
    // The key of an effect template that ball views share; "" when the registry doesn't list it.
    std::string GetBallEffectPrefab(const std::string& name) const;

    bool IsInPreview = false;

private:
    std::vector<BallConfig> _totalConfigs;
    std::vector<int> _places;  // by id, -1 for none
    std::vector<std::string> _ballEffects;
};

namespace BallConfClassify {
// The plain or fairy ball of a colour; null for other kinds.
const BallConfig* GetBubbleConfigByColor(BubbleType type, EColorType color);
}  // namespace BallConfClassify

// The plain ball of a colour, 0 for none: its id is the colour's number.
constexpr int PlainBallId(EColorType color) {
    return int(color);
}
