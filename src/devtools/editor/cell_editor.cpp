/*
 * Turns clicks and drags on cells into changes of their contents and draws the result. A
 * LineEditor numbers its cells and supplies their data, while a CellEditor applies the current
 * brush and redraws itself from that data. Clicks end with the line's editor event, through which
 * the panels store their lines. SpriteLineEditor keeps its own cells, outside the board, and
 * converts them from and to a list of ball ids.
 */
#include "devtools/editor/cell_editor.h"

#include <algorithm>

#include "board/pieces/ball_config.h"
#include "core/event_bus.h"
#include "devtools/editor/ball_brush.h"
#include "devtools/editor/cell_helper.h"
#include "devtools/editor/chess_editor.h"
#include "engine/base/log.h"
#include "engine/platform/input.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"

namespace {

const Registered<LineEditor> LineEditorClass("LineEditor");
const Registered<SpriteLineEditor> SpriteLineEditorClass("SpriteLineEditor");
const Registered<CellEditor> CellEditorClass("CellEditor");
const Operation<LineEditor> LineEditorOperations[] = {{"OnAddClick", &LineEditor::OnAddClick},
                                                      {"OnSubClick", &LineEditor::OnSubClick}};

EditedBoard& Board() {
    return ChessEditor::Instance->Board();
}

}  // namespace

// --- Lines

void LineEditor::FindCells() {
    // Can be called repeatedly; only the first call that finds cells numbers them.
    if (!_bubbles.empty()) return;
    _bubbles = node->GetAllBelow<CellEditor>();
    for (size_t column = 0; column < _bubbles.size(); column++) _bubbles[column]->Init(this, int(column));
}

// A line shows whatever its index refers to, so a new index means redrawing all cells.
void LineEditor::SetIndex(int index) {
    _index = index;
    for (const Ref<CellEditor>& cell : _bubbles) cell->Show();
}

void LineEditor::PreviewLine() {
    for (const char* part : {"EditorButton-", "EditorButton+"}) node->Find(part)->SetOn(false);
    node->Get<Image>()->SetEnabled(false);
    // Redraws with the same index, because Show makes empty cells transparent in preview.
    // IsInPreview must therefore be set before this call.
    SetIndex(_index);
}

EditedCell& LineEditor::Cell(int column) {
    return Board().At(_index, column);
}

void LineEditor::OnAddClick() {
    EnumEventIntParam::Dispatch(EventDefine::EditorLineAdd, _index);
}

void LineEditor::OnSubClick() {
    EnumEventIntParam::Dispatch(EventDefine::EditorLineSub, _index);
}

void SpriteLineEditor::SetBalls(std::span<const int> ids) {
    FindCells();  // the panel's first OnEnable runs before this line's OnCreate
    // Cleared first, so a shorter list leaves no old balls behind. Ids past Count are ignored.
    ResetLine();
    for (size_t column = 0; column < std::min(ids.size(), Count); column++)
        _cells[column].AddBubbleElement(ids[column], false);
    SetIndex(0);
}

// Gives at most one ball per cell, its first positive id. Cells holding {5}, {} and {7, 8} give
// {5, 7}, so the positions of gaps are lost.
std::vector<int> SpriteLineEditor::GetSpriteBalls() {
    std::vector<int> balls;
    for (const EditedCell& cell : _cells) {
        const auto first = std::ranges::find_if(cell.Ids, [](int id) { return id > 0; });
        if (first != cell.Ids.end()) balls.push_back(*first);
    }
    return balls;
}

// --- Cells

void CellEditor::Init(Ref<LineEditor> line, int column) {
    _line = line;
    _column = column;
}

// Paints while the brush is dragged, on board lines only. Unlike a click, it sends no event.
void CellEditor::Fill() {
    if (!_line->IsOnBoard() || !BallBrush::Instance->Filling) return;
    Brush();
    Show();
}

void CellEditor::Brush() {
    EditedCell& cell = _line->Cell(_column);
    const BallBrush& brush = *BallBrush::Instance;
    if (brush.IsEmpty()) return;
    switch (const int id = brush.Id()) {
        case ButtonLinkId:
            // Links are made only by dragging, and only across cells that belong to a button.
            if (brush.Filling && cell.IsInButtonBall()) Board().links.AddButtonLink(Index());
            break;
        case StripId:
            cell.RemoveAllElement();
            break;
        case EraserId:
            cell.ClearElement();
            break;
        default:
            // The pool is set only if the gift ball was really added, so a refused one leaves the
            // cell's pool as it was.
            if (cell.AddBubbleElement(id, _line->IsOnBoard()) && id == GiftBallId)
                cell.GiftPoolId = brush.GiftPoolIndex;
    }
}

void CellEditor::OnPointerClick(const PointerEvent& event) {
    if (event.id == RightButton || BallConfMgr::Instance().IsInPreview) return;
    // The first click only starts a wait. A second one during it cancels the single click and
    // counts as a double click.
    if (!_click) {
        _click = Run(OnButtonClick());
    } else {
        _click.End();
        OnDoubleClick();
    }
}

Routine CellEditor::OnButtonClick() {
    constexpr int FirstErasableId = 2;
    co_await Seconds(0.25);
    // Checked again, since the preview may have started during the wait.
    if (BallConfMgr::Instance().IsInPreview) co_return;
    const int id = BallBrush::Instance->Id();
    EditedCell& cell = _line->Cell(_column);
    // Painting an element that the cell already has removes it. Ids below 2 always go to Brush
    // instead.
    if (id >= FirstErasableId && cell.Has(id)) {
        cell.RemoveElement(id);
    } else {
        Brush();
    }
    Show();
    EnumEventIntParam::Dispatch(_line->GetEditorEvent(), 1);
}

void CellEditor::OnDoubleClick() {
    EditedCell& cell = _line->Cell(_column);
    if (cell.Ids.empty()) return;
    // On a linked button the first double click only takes it out of its chain; the ball stays
    // until the next one.
    if (_line->IsOnBoard() && Board().links.RemoveIndexInLinkDic(Index())) {
        LogDebug("RemoveIndexInLinkDic");
        if (Board().links.chains.empty()) LogDebug("Nothing To SaveLinkDic!!!");
        return ChessEditor::Instance->SaveConf();
    }
    cell.RemoveOuter();
    Show();
    EnumEventIntParam::Dispatch(_line->GetEditorEvent(), 1);
}

void CellEditor::Show() {
    const EditedCell& cell = _line->Cell(_column);
    const ChessEditor& board = *ChessEditor::Instance;
    // The first id is the cell's main picture; ShowElements stacks the others on it.
    CellHelper::SetCellSprite(cell.Empty() ? EraserId : cell.Ids[0], *_ballImage);
    if (cell.Empty() && BallConfMgr::Instance().IsInPreview) _ballImage->SetAlpha(0);
    const bool isEnd = _line->IsOnBoard() && board.HasFlowers() && EditedBoard::EndsFlower(_line->Index());
    _ballImage->fields.color.green = isEnd ? 0 : 1;

    ShowElements(cell.Ids);
    _tag->SetOn(!cell.Empty() && cell.Ids[0] == GiftBallId && _line->IsOnBoard());
    if (_tag->IsOn()) _tagLabel->SetText(PoolName(cell.GiftPoolId));
    ShowButtonLink(cell);
}

void CellEditor::ShowElements(const std::vector<int>& ids) {
    // Skips rebuilding the nodes when the ids are the same as at the last call.
    if (ids == _shown) return;
    _shown = ids;
    for (const Ref<Node>& element : _elements->Children()) element->Destroy();
    // Starts at 1 because _ballImage already shows the first id: {3, 7, 9} gives nodes for 7 and
    // 9.
    for (size_t i = 1; i < ids.size(); i++) SetElemetImage(ids[i]);
}

void CellEditor::SetElemetImage(int id) {
    const Ref<Node> element = Node::Make(std::to_string(id), _elements);
    element->SetSize(node->GetSize());
    const Ref<Image> picture = element->Add<Image>();
    // Lets clicks pass through the stacked pictures to the cell.
    picture->fields.hit = false;
    CellHelper::SetCellSprite(id, *picture);
}

// Draws the link from this cell's centre towards the next button.
void CellEditor::ShowButtonLink(const EditedCell& cell) {
    struct Direction {
        int step;
        float rotation;
    };
    constexpr Direction Directions[] = {{11, 300}, {10, 240}, {-1, 180}, {-10, 60}, {-11, 120}};
    const int next = _line->IsOnBoard() && cell.IsInButtonBall() ? Board().links.GetLinkNextIndex(Index()) : -1;
    _link->SetOn(next >= 0);
    // The difference of the two indexes gives the direction: from 25 to 35 the step is 10 and the
    // rotation 240. A step that isn't in the table, such as 1 to the next cell, gets 0.
    const auto direction = std::ranges::find(Directions, next - Index(), &Direction::step);
    _link->SetRotation(direction == std::end(Directions) ? 0 : direction->rotation);
}
