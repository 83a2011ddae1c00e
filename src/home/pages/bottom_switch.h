// The tab bar of the home. It moves its tabs; whoever owns the pages listens and moves those.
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
        std::vector<Ref<Node>> buttons, lines;  // a line between two buttons
        Ref<Node> select;                       // lies below the chosen tab
    } fields;
    static inline Ref<BottomSwitch> Instance;  // of the home

    Listeners<int> OnMoveIndex;      // a tab was pressed
    Listeners<int> OnDragMoveIndex;  // the pages were drawn to another one

    void Select(int index);    // tells nobody
    void DragMove(int index);  // tells OnDragMoveIndex
    int Selected() const { return _curIndex; }

    // The light below the chosen tab goes a little along with a finger. `movePer`: in half pages, to the right.
    void OnDragBegin();
    void OnDragMove(float movePer);
    void OnDragCancel();

    // The pages are moving: whoever moves them says so.
    bool IsInMove() const { return _isMove; }
    void ChangeMoveState(bool isMove) { _isMove = isMove; }

    static bool IsRoleGuideDue();  // the wardrobe is open and was never explained
    void ShowRoleClothesGuide();
    void ShowNewClothesRedTip();  // if there are some, or the guide is due
    void HideNewClothesRedTip() { _redPoint->SetOn(false); }
    void HideTipImg() { _tipImg->SetOn(false); }

    void OnCreate() override { Instance = this; }
    void OnStart() override;

private:
    struct Places {
        std::vector<int> buttons, lines;
    };
    Places Calculate(int selected) const;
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
