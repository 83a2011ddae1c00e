// Popup enums: how a popup stacks, its open and close animation, and its input state.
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
    BgFade,  // only the black mask fades
    Custom,
    MoveOutLeft,
    MoveInLeft,  // slides back in after MoveOutLeft
    MoveOutRight,
    MoveInRight
};

enum class ViewState { Normal, Freeze };  // Freeze: ignores taps and the back key
