// The chains in which linked buttons go off. They are drawn with the finger, button by button.
#pragma once
#include <vector>

#include "foundation/tables/level_conf.h"

class ButtonLinks {
public:
    std::vector<ButtonLinkConf> chains;

    // The finger came onto this button. The first one of a drag begins a chain or goes on with its own; later ones
    // join, unless they are linked already.
    void AddButtonLink(int cell);
    void ClearCurList() { _curLinkId = 0; }
    int CurLinkId() const { return _curLinkId; }  // the chain being drawn, 0 for none

    int GetLinkNextIndex(int cell) const;  // -1 for the last one of its chain and for those in none
    bool RemoveIndexInLinkDic(int cell);   // false: it wasn't linked
    void ClearLink();
    void MoveFrom(int cell, int by);  // cells were put in before it, or taken out there

private:
    ButtonLinkConf* GetLinkListByIndex(int cell);  // null if it isn't linked

    int _curLinkId = 0;
};
