// An event's button at a side of a page. Its room derives a class from this, with the name that the page's template
// gives; a button without a class isn't there.
#pragma once
#include "engine/scene/component.h"

class Image;
struct HomePopup;

class HomeIcon : public Component {
public:
    virtual bool IsOpen() = 0;   // whether it stands there. Asked when the page begins, before the button is created
    virtual void OnPress() = 0;  // OpenPopup(...)
    void Judge() { node->SetOn(IsOpen()); }  // when something has changed

protected:
    static void OpenPopup(const HomePopup& popup);  // from any page; the home's own one makes room for it
    // From time to time it hops, light runs over its picture, and its badge, if there is one, hops too.
    Routine DrawAttention(Ref<Image> picture, bool hopsBadge = true, bool (*hops)() = nullptr);  // asked each round
};
void ShowIcons(Ref<Node> column);
void JudgeIcon(std::string_view name);  // the buttons of this name, on all pages: their event has begun or ended
void JudgeIcons();                      // all of them, for the developer tools
