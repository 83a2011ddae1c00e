// Layout groups: components that arrange their node's children in a row, column or grid.
#pragma once
#include "engine/scene/component.h"

enum class Align { Start, Middle, End };  // left or top, centre, right or bottom

class LayoutGroup : public Component {
public:
    // The size of the content, padding included. `own` is the node's size as far as it is known.
    virtual Size Content(Size own) = 0;
    virtual void Arrange(Size own) = 0;
    void OnEnable() override { node->MarkLayout(); }

protected:
    // Iterate over the arranged children: those that are on and don't stretch. Stretched ones are backgrounds.
    Node* First() const { return Member(node->_firstChild); }
    static Node* Next(Node* member) { return Member(member->_next); }
    static Size SizeOf(Node* child, Size own);
    // Sets a child's centre, measured from the group's upper left corner, y down.
    void Put(Node* child, Size own, float x, float y);

private:
    static Node* Member(Node* child);  // `child` or the next sibling that is arranged
};

struct LineLayout {
    float gap = 0;
    Insets pad;
    Align align = Align::Middle;
};

class Row final : public LayoutGroup {
public:
    LineLayout fields;
    Size Content(Size own) override;
    void Arrange(Size own) override;
};

class Column final : public LayoutGroup {
public:
    LineLayout fields;
    Size Content(Size own) override;
    void Arrange(Size own) override;
};

class Grid final : public LayoutGroup {
public:
    struct Fields {
        Size gap, cell = {100, 100};
        Insets pad;
        Align align = Align::Middle;
        int columns = 0;  // 0: as many as fit
    } fields;
    Size Content(Size own) override;
    void Arrange(Size own) override;

private:
    int Columns(Size own) const;
    int Count() const;
};
