// Counts coins, stars or attire coins at the top of the screen.
#pragma once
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

private:
    void OnPropChange(int id);

    Part<Text> _numText{this, "Number"};
    Part<Node> _icon{this, "Icon"};
    bool _isSet = false;
};
