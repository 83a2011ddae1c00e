// Base class of the event buttons at the sides of a home page. Each event registers a subclass under the name used in
// the page's template; a button without one is hidden.
#pragma once
#include "engine/scene/component.h"

class Image;
struct HomePopup;

class HomeIcon : public Component {
public:
    virtual bool IsOpen() = 0;   // whether it is visible. First called when the page starts, before OnCreate
    virtual void OnPress() = 0;  // usually calls OpenPopup
    void Judge();                // re-evaluates the visibility

protected:
    static void OpenPopup(const HomePopup& popup);  // from any page; on the home page the UI slides out first
    // Endless idle animation: the icon hops, a shine sweeps over `picture`, then its badge hops if visible. `hops`, if
    // given, decides each cycle whether the icon hops.
    Routine DrawAttention(Ref<Image> picture, bool hopsBadge = true, bool (*hops)() = nullptr);
};
void ShowIcons(Ref<Node> column);       // activates the open icons among its children and binds their buttons
void JudgeIcon(std::string_view name);  // calls Judge on the icons of this name, on all pages
void JudgeIcons();                      // the same for all icons; for the developer tools
