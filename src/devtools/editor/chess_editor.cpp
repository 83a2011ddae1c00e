#include "devtools/editor/chess_editor.h"

#include <algorithm>

#include "devtools/editor/ball_brush.h"
#include "devtools/editor/cell_editor.h"
#include "devtools/editor/level_editor.h"
#include "engine/assets/assets.h"
#include "engine/platform/input.h"
#include "engine/scene/camera.h"
#include "engine/scene/registered.h"

namespace {

const Registered<ChessEditor> ChessEditorClass("ChessEditor");

constexpr float LineHeight = 88, Panels = 720;  // what the panels above and below the board take

float SeenHeight() {
    return 2 * Camera::Main()->fields.size;
}

}  // namespace

bool ChessEditor::HasFlowers() const {
    return LevelEditor::Instance->conf.gameMold == GameType::RotateMap;
}

void ChessEditor::OnStart() {
    node->SetSize({node->GetSize().width, SeenHeight()});
    Show();
}

void ChessEditor::Show() {
    const int lines = int(LevelEditor::Instance->board.Lines().size());
    while (_group->ChildCount() > lines) _group->Child(_group->ChildCount() - 1)->Destroy();
    while (_group->ChildCount() < lines) {
        Assets::Make(_group->ChildCount() % 2 ? "Tools/Line10" : "Tools/Line11", _group);
    }
    for (int line = 0; line < lines; line++) _group->Child(line)->Get<LineEditor>()->Show(line);
}

void ChessEditor::SetPreview(bool on) {
    constexpr float Small = 0.5f;
    _isInPreview = on;
    _previewBg->SetOn(on);
    _group->SetScale(on ? Small : 1);
    ScrollTo(0);
    _group->Get<Image>()->SetEnabled(!on);
    for (const Ref<Node>& line : _group->Children()) line->Get<LineEditor>()->SetPreview(on);
}

void ChessEditor::ScrollTo(float y) {
    const float lines = float(_group->ChildCount()) * _group->Scale().y;
    const float hidden = lines * LineHeight + Panels - SeenHeight();
    const float reached = std::clamp(y, std::min(0.f, -hidden), 0.f);
    Camera::Main()->node->SetY(reached);
    _previewBg->SetY(reached);
}

void ChessEditor::OnBeginDrag(const PointerEvent& event) {
    const bool paints = !_isInPreview && event.id == 0 && GameInput().touches.size() == 1;
    (paints ? BallBrush::Instance->Filling : _draging) = true;
}

void ChessEditor::OnDrag(const PointerEvent& event) {
    if (_draging && (_isInPreview || event.id != 0)) ScrollTo(Camera::Main()->node->Position().y - event.moved.y);
}

void ChessEditor::OnEndDrag(const PointerEvent&) {
    _draging = false;
    if (std::exchange(BallBrush::Instance->Filling, false)) LevelEditor::Instance->SaveBoard();
}
