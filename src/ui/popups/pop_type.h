// How popups come and go.
#pragma once

enum class PopType {  // what opening one does to the popup on top
    None,
    Normal,  // hides it; it comes back when the new one closes
    HideParent,
    CloseParent,
    CloseAll,
    Overlay  // nothing: the new one covers it
};

enum class PopupStyle {
    None,
    Bounce,
    BgFade,  // only the darkness behind it fades
    Custom,
    MoveOutLeft,
    MoveInLeft,  // slides back in after MoveOutLeft
    MoveOutRight,
    MoveInRight
};

enum class ViewState { Normal, Freeze };  // frozen: it takes no presses, no back key
