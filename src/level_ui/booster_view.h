// A booster to choose before a level.
#pragma once
#include <vector>

#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/prop_id.h"

class BoosterView final : public Component {
public:
    void Init(PropID id, PropID infiniteId);  // nothing is chosen yet
    void UpdatePropNum() { ChangeStatus(); }  // after some were bought
    PropID Id() const { return _id; }
    PropID UsedId() const;  // what it takes into the level: the endless one while it lasts; None for nothing

    void OnStart() override;
    void OnDisable() override;

private:
    enum class BoosterStatus { None, Normal, Lock, Free, InfinityTime };

    BoosterStatus SetStatus() const;
    void ChangeStatus();
    void SetSelect(bool isSelect);
    void Show();
    void ShowNumber(int count);
    void UpdataTimeTxt();
    void OnClicked();
    void ShowUnlockTip();

    Part<Button> _button{this, ""};
    Part<Clips> _breatheAni{this, ""};
    Part<Image> _frame{this, ""}, _icon{this, "Icon"};
    Part<Node> _badge{this, "Badge"}, _badgeNone{this, "Badge/Icon"}, _badgeSelect{this, "Badge/Select"};
    Part<Node> _badgeInfinity{this, "Badge/InfinityImg"}, _name{this, "Name"};
    Part<Node> _plate{this, "FreeImg"}, _free{this, "FreeImg/FreeTxt"};
    Part<Node> _lock{this, "Lock"};
    Part<Text> _lockLevel{this, "Lock/Level"};
    Part<Text> _numText{this, "Badge/Num"}, _timeText{this, "FreeImg/txt03"};
    PropID _id{}, _infiniteId{};
    BoosterStatus _status = BoosterStatus::None;
    bool _isSelect = false;
};

std::vector<PropID> GetUseProp(const Node& page);  // what is taken along, in the order of the slots
