// Counts coins, stars or attire coins at the top of the screen.
#pragma once
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "foundation/prop_id.h"

class TopBar : public Component {
public:
    struct Fields {
        PropID item = PropID::Gold;
        bool isHome = false;  // it begins with what there was before the last level, and counts on from there
    } fields;

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void OnDestroy() override;

    Ref<Node> IconGo() const { return _icon; }  // where flights begin and end
    void UpdateNum();                           // shows what there is
    int GetNum() const;
    void SetNum(int num);
    void SetNumText(const std::string& text);
    void FakeSubNum(int num);  // only what is shown
    void FakeAddNum(int num);
    void DigitalAnimation(Action callback = {});  // counts from the last number that was set to what there is
    // The bar swells, then so many of its items fly to the target. For co_await: over when they have landed.
    Routine PlayUse(int num, Ref<Node> target);
    Routine PlayUseStar(int num, Ref<Node> target);  // shows them as spent at once

private:
    void OnCountChange(int id);
    Routine Swell();

    Part<Text> _numText{this, "Number"};
    Part<Node> _icon{this, "Icon"};
    Tween _sequence, _starSequence;  // counting, swelling
    int _oldNum = 0;
    bool _isSet = false;
};
