// Counter widget for coins, stars or attire coins at the top of the screen.
#pragma once
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "foundation/prop_id.h"

class TopBar : public Component {
public:
    struct Fields {
        PropID item = PropID::Gold;
        bool isHome = false;  // starts at the count from before the last level, then counts up
    } fields;

    void OnStart() override;

    Ref<Node> IconGo() const { return _icon; }  // where flights begin and end
    void UpdateNum();                           // shows the inventory's count, without what is still in flight
    void AddInFlight(int amount) { _inFlight += amount; }  // negative for what has landed; call UpdateNum afterwards
    int GetNum() const;
    void SetNum(int num);
    void SetNumText(const std::string& text);
    void FakeSubNum(int num);                     // changes only the displayed number
    void DigitalAnimation(Action callback = {});  // counts from the last set number to what UpdateNum shows
    // Coroutine: the bar swells, then `num` items fly to the target. Ends when they have landed.
    Routine PlayUse(int num, Ref<Node> target);
    Routine PlayUseStar(int num, Ref<Node> target);  // also lowers the displayed number at once

    // Not called by the game
    void FakeAddNum(int num);

private:
    void OnCountChange(int id);
    int GetLandedNum() const;
    Routine Swell();

    Part<Text> _numText{this, "Number"};
    Part<Node> _icon{this, "Icon"};
    Tween _sequence, _starSequence;  // counting, swelling
    int _oldNum = 0, _inFlight = 0;
};
