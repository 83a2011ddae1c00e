// Level editor widgets for paintable cells and lines of cells, on the board and in the panels' ball lists.
#pragma once
#include <array>
#include <span>
#include <vector>

#include "core/event_define.h"
#include "devtools/editor/edited_board.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/pointer.h"

class CellEditor;

class LineEditor : public Component {
public:
    void OnCreate() override { FindCells(); }
    void SetIndex(int index);  // also refreshes the cells
    void PreviewLine();
    int Index() const { return _index; }

    virtual EditedCell& Cell(int column);
    virtual EventDefine GetEditorEvent() const { return EventDefine::EditorBallChange; }  // sent when a cell changes
    virtual bool IsOnBoard() const { return true; }

    void OnAddClick();
    void OnSubClick();

protected:
    void FindCells();

    std::vector<Ref<CellEditor>> _bubbles;

private:
    int _index = 0;
};

// A panel's list of balls. Here a cell may hold an element without a ball.
class SpriteLineEditor final : public LineEditor {
public:
    struct Fields {
        bool isForBoss = false;
    } fields;
    void SetBalls(std::span<const int> ids);
    std::vector<int> GetSpriteBalls();
    static constexpr size_t Count = 10;

    EditedCell& Cell(int column) override { return _cells[size_t(column)]; }
    EventDefine GetEditorEvent() const override {
        return fields.isForBoss ? EventDefine::EditorBossBallChange : EventDefine::EditorSpriteBallChange;
    }
    bool IsOnBoard() const override { return false; }

private:
    void ResetLine() { _cells = {}; }

    std::array<EditedCell, Count> _cells;
};

// A drag paints, a click paints or erases, a double click removes the outermost element.
class CellEditor final : public Component, public PressRole, public ClickRole, public EnterRole {
public:
    void Init(Ref<LineEditor> line, int column);
    void Show();

    void OnPointerDown(const PointerEvent&) override {}
    void OnPointerUp(const PointerEvent&) override { Fill(); }
    void OnPointerEnter(const PointerEvent&) override { Fill(); }
    void OnPointerClick(const PointerEvent&) override;  // acts after a delay, in case it is a double click

private:
    int Index() const { return EditedBoard::IndexOf(_line->Index(), _column); }
    void Fill();
    void Brush();
    Routine OnButtonClick();
    void OnDoubleClick();
    void ShowElements(const std::vector<int>& ids);
    void SetElemetImage(int id);
    void ShowButtonLink(const EditedCell& cell);

    Part<Image> _ballImage{this, "Ball"};
    Part<Node> _elements{this, "Elements"}, _tag{this, "Tag"}, _link{this, "NextLink"};
    Part<Text> _tagLabel{this, "Tag/Label"};
    Ref<LineEditor> _line;
    std::vector<int> _shown;  // ids for which element images exist
    RoutineHandle _click;     // a single click waiting for the double-click timeout
    int _column = 0;
};
