// The chains in which linked buttons go off. They are drawn with the finger, button by button.
#pragma once
#include <vector>

#include "foundation/level_conf.h"

class ButtonLinks {
public:
    std::vector<ButtonLinkConf> chains;

    // The finger came onto this button. The first one of a drag begins a chain or goes on with its own; later ones
    // join, unless they are linked already.
    void Draw(int cell);
    void EndDraw() { _drawn = 0; }
    bool IsDrawing() const { return _drawn != 0; }

    int Next(int cell) const;  // -1 for the last one of its chain and for those in none
    bool Remove(int cell);     // false: it wasn't linked
    void Clear();
    void MoveFrom(int cell, int by);  // cells were put in before it, or taken out there

private:
    ButtonLinkConf* Of(int cell);

    int _drawn = 0;  // the id of the chain being drawn
};
