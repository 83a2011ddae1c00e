// A booster slot on the pre-level popup.
#pragma once
#include <vector>

#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/prop_id.h"
#include "ui/widgets/countdown.h"

class BoosterView final : public Component {
public:
    void Init(PropID id);                     // also clears the selection
    void UpdatePropNum() { ChangeStatus(); }  // call after a purchase
    PropID Id() const { return _id; }
    PropID UsedId() const;  // the item for the level: the unlimited one while it lasts; None if unselected

    void OnStart() override;
    void OnDisable() override;

private:
    enum class BoosterStatus { None, Normal, Lock, Free, InfinityTime };

    int64_t TimeLeft() const;  // of the unlimited form, in seconds
    BoosterStatus SetStatus() const;
    void ChangeStatus();
    void SetSelect(bool isSelect);
    void Show();
    void ShowNumber(int count);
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
    Part<Countdown> _time{this, "FreeImg/txt03"};
    PropID _id{};
    BoosterStatus _status = BoosterStatus::None;
    bool _isSelect = false;
};

std::vector<PropID> GetUseProp(const Node& page);  // the selected boosters, in slot order
