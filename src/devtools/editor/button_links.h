// Chains of linked buttons in the level editor, in trigger order. A chain is drawn by dragging across its buttons.
#pragma once
#include <vector>

#include "foundation/tables/level_conf.h"

class ButtonLinks {
public:
    std::vector<ButtonLinkConf> chains;

    // Call when a drag enters a button's cell. The drag's first button starts a chain or continues its existing one;
    // later buttons are appended unless already linked.
    void AddButtonLink(int cell);
    void ClearCurList() { _curLinkId = 0; }
    int CurLinkId() const { return _curLinkId; }  // the chain being drawn, or 0

    int GetLinkNextIndex(int cell) const;  // -1 if the cell is last in its chain or unlinked
    bool RemoveIndexInLinkDic(int cell);   // false if it wasn't linked
    void ClearLink();
    void MoveFrom(int cell, int by);  // shifts indexes after `by` cells were inserted (negative: removed) at `cell`

private:
    ButtonLinkConf* GetLinkListByIndex(int cell);  // null if it isn't linked

    int _curLinkId = 0;
};
