// Developers' panels: columns of buttons made of tables.
//     const Registered<GmTablePanel<HatButtons>> hats("GmFuncMagicHatView");
#pragma once
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "ui/popups/base_view.h"

class PropModule;

struct GmButton {
    std::string caption;  // its node's name, too
    std::function<void()> press;
};

class GmPanel : public BaseView {
public:
    void StartInit() override;

protected:
    virtual std::vector<GmButton> InitButtonList() { return {}; }
    Ref<Text> AddButton(const GmButton& button);  // answers its words

private:
    Part<Node> _content{this, "Bg/Scroll View/Viewport/Content"};
    Part<Node> _templete{this, "Bg/Scroll View/Viewport/Content/Templete"};
};

template <std::vector<GmButton> (*Buttons)()>
class GmTablePanel final : public GmPanel {
    std::vector<GmButton> InitButtonList() override { return Buttons(); }
};

std::function<void()> OpensPopup(const char* name, PopType type, PopupStyle style = PopupStyle::Bounce);
PropModule& Inventory();
void CloseGmPanel();  // whichever is on top, through its close button

// Shows the player's time and zone, in "CurTime" and "TimeZone".
class GmClock final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetDateTime();
    Part<Text> _date{this, "CurTime"}, _zone{this, "TimeZone"};
};
