// Base of the GM (developer) panels: a column of buttons built from a table.
//     const Registered<GmTablePanel<HatButtons>> hats("GmFuncMagicHatView");
#pragma once
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "ui/popups/base_view.h"

struct GmButton {
    std::string caption;  // also the node's name
    std::function<void()> press;
};

class GmPanel : public BaseView {
public:
    void StartInit() override;

protected:
    virtual std::vector<GmButton> InitButtonList() { return {}; }
    Ref<Text> AddButton(const GmButton& button);  // returns the button's label

private:
    Part<Node> _content{this, "Bg/Scroll View/Viewport/Content"};
    Part<Node> _templete{this, "Bg/Scroll View/Viewport/Content/Templete"};
};

template <std::vector<GmButton> (*Buttons)()>
class GmTablePanel final : public GmPanel {
    std::vector<GmButton> InitButtonList() override { return Buttons(); }
};

std::function<void()> OpensPopup(const char* name, PopType type, PopupStyle style = PopupStyle::Bounce);
void CloseGmPanel();  // closes the top popup through its close button
void OnUpLog();       // uploads the session log to the file server

// Shows the player's local time and time zone.
class GmClock final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetDateTime();
    Part<Text> _date{this, "CurTime"}, _zone{this, "TimeZone"};
};
