// The home's tab bar. It animates its own tabs; MainView listens and moves the pages.
#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "engine/scene/part.h"

namespace HomePage {
enum : int { Areas, Shop, Home, Attire, Settings };
}

class BottomSwitch final : public Component {
public:
    struct Fields {
        std::vector<Ref<Node>> buttons, lines;  // `lines`: the separators between buttons
        Ref<Node> select;                       // the highlight behind the selected tab
    } fields;
    static inline Ref<BottomSwitch> Instance;

    Listeners<int> OnMoveIndex;      // a tab was pressed
    Listeners<int> OnDragMoveIndex;  // a drag has turned the page

    void Select(int index);    // calls no listeners
    void DragMove(int index);  // calls OnDragMoveIndex
    int Selected() const { return _curIndex; }

    // The highlight follows a drag a little. `movePer` is in half pages, positive to the right.
    void OnDragBegin();
    void OnDragMove(float movePer);
    void OnDragCancel();

    // Whether the pages are moving. Set by the code that moves them.
    bool IsInMove() const { return _isMove; }
    void ChangeMoveState(bool isMove) { _isMove = isMove; }

    static bool IsRoleGuideDue();  // the wardrobe is unlocked and its tutorial is not finished
    void ShowRoleClothesGuide();
    void ShowNewClothesRedTip();  // if there is a new outfit, or the tutorial is due
    void HideNewClothesRedTip() { _redPoint->SetOn(false); }
    void HideTipImg() { _tipImg->SetOn(false); }

    void OnCreate() override { Instance = this; }
    void OnStart() override;

private:
    struct TabPositions {
        std::vector<int> buttons, lines;
    };
    TabPositions Calculate(int selected) const;
    void InitPos();
    void OnSelectIndex(int index);
    void OnMoveBottom(int index);
    void MoveSelect(float x);

    Part<Node> _redPoint{this, "BottomBtnItem (3)/GameObject"}, _tipImg{this, "BottomBtnItem (3)/TipImg"};
    int _curIndex = HomePage::Home;
    float _moveBeginX = 0;
    Tween _moving, _selectMoving;
    bool _isMove = false;
};
