#include "devtools/editor/chess_editor.h"

#include <algorithm>
#include <filesystem>

#include "board/pieces/ball_config.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "devtools/editor/ball_brush.h"
#include "devtools/editor/cell_editor.h"
#include "devtools/editor/level_editor.h"
#include "engine/assets/assets.h"
#include "engine/graphics/painter.h"
#include "engine/io/files.h"
#include "engine/platform/input.h"
#include "engine/scene/camera.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/ui/pointer.h"
#include "foundation/cache.h"
#include "foundation/tables/game_modes.h"
#include "level/run/game_data_mgr.h"
#include "scenes/loading_mgr.h"

namespace {

constexpr float LineHeight = 88, BottomPanels = 480;

float VisibleHeight() {
    return 2 * Camera::Main()->fields.size;
}

void LogGiftPools(const LevelConf& level) {
    for (const BubbleConf& cell : level.ChessList) {
        if (cell.Ids.empty() || cell.Ids[0] != GiftBallId) continue;
        LogHelp::LogDebug(LogLabel::Editor, "---> {} {}", cell.Index, level.GetGiftBallPoolId(cell.Index));
    }
}

// The right mouse button or a second finger scrolls the board; any other drag paints.
class CameraCtrl final : public Component, public DragRole {
public:
    void OnBeginDrag(const PointerEvent& event) override {
        _draging = BallConfMgr::Instance().IsInPreview || event.id != 0 || GameInput().touches.size() > 1;
        if (!_draging) BallBrush::Instance->Filling = true;
    }
    void OnDrag(const PointerEvent& event) override {
        if (!_draging || (event.id == 0 && !BallConfMgr::Instance().IsInPreview)) return;
        _chess->ScrollTo(Camera::Main()->node->Position().y - event.moved.y);
    }
    void OnEndDrag(const PointerEvent&) override {
        _draging = false;
        const bool hasLinked = _chess->Board().links.CurLinkId() > 0;
        if (std::exchange(BallBrush::Instance->Filling, false)) _chess->SaveConf();
        if (hasLinked) EnumEvent::Dispatch(EventDefine::EditorButtonLink);
    }

private:
    Part<ChessEditor> _chess{this, ""};
    bool _draging = false;
};

// Forwards button operations to ChessEditor, which is not an ancestor of the buttons on the canvas.
class BoardButtons final : public Component {
public:
    template <void (ChessEditor::*Call)()>
    void Forward() {
        (*ChessEditor::Instance.*Call)();
    }
};

const Registered<ChessEditor> ChessEditorClass("ChessEditor");
const Registered<CameraCtrl> CameraCtrlClass("CameraCtrl");
const Registered<BoardButtons> BoardButtonsClass("BoardButtons");
const Operation<BoardButtons> BoardButtonsOperations[] = {
    {"ResetPubble", &BoardButtons::Forward<&ChessEditor::ResetPubble>},
    {"PushLine", &BoardButtons::Forward<&ChessEditor::PushLine>},
    {"PopLine", &BoardButtons::Forward<&ChessEditor::PopLine>},
    {"FlowerInit", &BoardButtons::Forward<&ChessEditor::FlowerInit>},
    {"ClickWatchBall", &BoardButtons::Forward<&ChessEditor::ClickWatchBall>},
    {"ExitPreview", &BoardButtons::Forward<&ChessEditor::ExitPreview>},
    {"ScreenShot", &BoardButtons::Forward<&ChessEditor::ScreenShot>},
    {"ClickPlayGame", &BoardButtons::Forward<&ChessEditor::ClickPlayGame>}};

}  // namespace

void ChessEditor::OnStart() {
    EnumEventIntParam::Register(EventDefine::EditorLineAdd, {this, &ChessEditor::AddPair});
    EnumEventIntParam::Register(EventDefine::EditorLineSub, {this, &ChessEditor::SubPair});
    EnumEventIntParam::Register(EventDefine::EditorBallChange, {this, [this](int) { SaveConf(); }});
    EnumEvent::Register(EventDefine::EditorButtonLink, {this, &ChessEditor::Show});
    node->SetSize({node->GetSize().width, VisibleHeight()});
    InitAllBubble(LevelEditor::Instance->Config());
}

void ChessEditor::InitAllBubble(const LevelConf& level) {
    _board = EditedBoard(level);
    _backup.SaveLastChess(_board);
    Show();
    LogGiftPools(level);
}

bool ChessEditor::HasFlowers() const {
    return LevelEditor::Instance->Config().gameMold == GameType::RotateMap;
}

void ChessEditor::Show() {
    const int lines = int(_board.Lines().size());
    while (_group->ChildCount() > lines) SubLine(_group->ChildCount() - 1);
    while (_group->ChildCount() < lines) AddLine();
    ResetIndex();
    ScrollTo(Camera::Main()->node->Position().y);  // a shortened board must stay in sight: only it takes drags
}

void ChessEditor::AddLine() {
    Assets::Make(_group->ChildCount() % 2 ? "Tools/Line10" : "Tools/Line11", _group);
}

void ChessEditor::SubLine(int index) {
    _group->Child(index)->Destroy();
}

void ChessEditor::ResetIndex() {
    for (int line = 0; line < _group->ChildCount(); line++) _group->Child(line)->Get<LineEditor>()->SetIndex(line);
}

void ChessEditor::ScrollTo(float y) {
    const float lines = float(_group->ChildCount()) * _group->Scale().y;
    const float hidden = -_group->At().y + lines * LineHeight + BottomPanels - VisibleHeight();
    const float reached = std::clamp(y, std::min(0.f, -hidden), 0.f);
    for (const Ref<Node> follower : {Ref<Node>(Camera::Main()->node), _previewBg.Get(), _meshBg.Get()})
        follower->SetY(reached);
}

// --- Changes

void ChessEditor::SaveConf() {
    _board.links.ClearCurList();
    LevelEditor::Instance->UpdateChess(_board);
    _board.links.chains = LevelEditor::Instance->Config().ButtonLinkConf;  // drops links of erased buttons
    _backup.SaveLastChess(_board);
    Show();
}

void ChessEditor::ResetPubble() {
    if (!_backup.Undo(_board)) return;
    LevelEditor::Instance->UpdateChess(_board);
    Show();
    LogGiftPools(LevelEditor::Instance->Config());
}

void ChessEditor::ForgetPool(int pool) {
    _board.ForgetPool(pool);
    _backup.ForgetPool(pool);
    Show();
}

void ChessEditor::AddPair(int start) {
    if (size_t(start) >= _board.Lines().size()) return;
    LogHelp::LogDebug(LogLabel::Editor, "add pair = {}", start);
    _board.AddPair(start);
    SaveConf();
}

void ChessEditor::SubPair(int start) {
    if (size_t(start) >= _board.Lines().size()) return;
    _board.SubPair(start);
    SaveConf();
}

void ChessEditor::PushLine() {
    _board.PushLine(1, HasFlowers());
    const auto isFlower = [](const EditedCell& cell) { return cell.Has(FlowerId); };
    if (std::ranges::any_of(_board.Lines().back(), isFlower)) BallBrush::Instance->ChangeId(FlowerId);
    SaveConf();
}

void ChessEditor::PopLine() {
    _board.SubPair(int(_board.Lines().size()) - 1);
    SaveConf();
}

void ChessEditor::FlowerInit() {
    LogHelp::LogDebug(LogLabel::Editor, "gameMold:{}", InfoOf(LevelEditor::Instance->Config().gameMold).name);
    if (!HasFlowers()) return;
    _board.InitFlowers();
    SaveConf();
    BallBrush::Instance->ChangeId(EraserId);
}

// --- Preview and play test

void ChessEditor::ClickWatchBall() {
    BallConfMgr::Instance().IsInPreview = true;
    LevelEditor::Instance->node->Find("Panel")->SetOn(false);
    for (const Ref<Node> shown : {LevelEditor::Instance->node->Find("Preview"), _previewBg.Get(), _meshBg.Get()})
        shown->SetOn(true);
    _group->SetScale(0.5f);
    _group->Get<Image>()->SetEnabled(false);
    ScrollTo(0);
    for (const Ref<Node>& line : _group->Children()) line->Get<LineEditor>()->PreviewLine();
    LogHelp::LogDebug(LogLabel::Editor, "Preview!!!!!");
}

void ChessEditor::ExitPreview() {
    LoadingMgr::LoadLevelEditor();
}

void ChessEditor::ScreenShot() {
    const std::string folder = ProgramFolders().documents + "/Resources", file = folder + "/Screenshot.jpg";
    std::error_code ignored;  // a failure shows when saving the picture
    std::filesystem::create_directories(folder, ignored);
    const Ref<Node> buttons = LevelEditor::Instance->node->Find("Preview");
    buttons->SetOn(false);
    const bool isSaved = Painter::SavePicture(file);
    buttons->SetOn(true);
    LevelEditor::Instance->ShowNotice(file + (isSaved ? " is saved." : " could not be saved."));
}

void ChessEditor::ClickPlayGame() {
    LevelEditor& editor = *LevelEditor::Instance;
    if (!editor.IsAllowToClose()) return editor.ShowWarning();
    if (const char* reason = WhyNotPlayable(editor.Config())) return editor.ShowNotice(reason);
    GameDataMgr& run = GameDataMgr::Instance();
    Cache.IsPlayTest = run.ReadyGame(editor.Config().Id);
    run.IsReady = false;  // a play test has no costs or rewards
    if (Cache.IsPlayTest) LoadingMgr::LoadGame();
}
