#include "devtools/editor/ball_brush.h"

#include <array>

#include "board/pieces/ball_config.h"
#include "core/log_help.h"
#include "devtools/editor/cell_helper.h"
#include "devtools/editor/level_editor.h"
#include "engine/scene/layout.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"

namespace {

const Registered<BallBrush> BallBrushClass("BallBrush");
const Registered<BrushView> BrushViewClass("BrushView");
const Operation<BallBrush> OnPanClicked("OnPanClicked", &BallBrush::OnPanClicked);

}  // namespace

std::string PoolName(int pool) {
    return pool == 0 ? "默认" : "组" + std::to_string(pool);
}

void BallBrush::ChangeId(int id) {
    _id = id;
    CellHelper::SetCellSprite(id, *_icon);
    if (id == GiftBallId) return ShowTag();
    HideTag();
    if (BrushView::Instance->IsMainEditor()) GiftPoolIndex = 0;
}

void BallBrush::ShowTag() {
    _tag->SetOn(true);
    _tagLabel->SetText(PoolName(GiftPoolIndex));
}

void BallBrush::OnPanClicked() {
    if (_id == ButtonLinkId) {
        LevelEditor::Instance->ShowButtonLinkView();
    } else if (_id == GiftBallId) {
        LevelEditor::Instance->ShowBallPoolView();
    } else if (CellHelper::IsSwitchPan(_id)) {
        const BallConfMgr& balls = BallConfMgr::Instance();
        const bool isLast = balls.GetBallType(_id + 1) != balls.GetBallType(_id);
        ChangeId(isLast ? _id - balls.GetBallConfig(_id)->Param() : _id + 1);
    }
}

void BrushView::InitAllBrush() {
    constexpr int FirstUnused = 12, LastUnused = 15;
    std::vector<int> ids;
    for (const BallConfig& ball : BallConfMgr::Instance().TotalConfigs()) {
        const bool isUnused = ball.Id >= FirstUnused && ball.Id <= LastUnused;
        if (!isUnused && ball.Id != BallConfig::RandGiftElementId) ids.push_back(ball.Id);
    }
    _viewType = EditorViewType::Main;
    Fill(ids);
}

void BrushView::InitBulletBrush() {
    Fill(std::array{1, 2, 3, 4, BallBrush::RandomBallId});
}

void BrushView::InitBossBrush() {
    FillAndSelect(std::array{11, 16, 17, 18, 19, 21, 1001});
}

void BrushView::InitEditorPanelBall() {
    FillAndSelect(std::array{11, 16, 17, 18, 19, 21, 1001, 1035, 37, 71, 1, 2, 3, 4, 5});
}

void BrushView::InitSpritePanelBall() {
    FillAndSelect(std::array{1,  6,  29,   11,   16,   20,   21, 22, 23, 24, 25, 33, 37, 38, 50,
                             59, 64, 1001, 1003, 1006, 1035, 63, 68, 71, 72, 73, 74, 82, 83, 84});
}

void BrushView::InitSkillBalls() {
    _viewType = EditorViewType::GiftBallPool;
    FillAndSelect(GlobalConfig::SkillBallIds);
}

void BrushView::FillAndSelect(std::span<const int> ids) {
    Fill(ids);
    BallBrush::Instance->ChangeId(ids.front());
}

void BrushView::Fill(std::span<const int> ids) {
    constexpr int Rows = 3;
    ClearAll();
    _panel->Get<Grid>()->fields.columns = int(ids.size() + Rows - 1) / Rows;
    for (const int id : ids) NewBrush(id);
    _scroll->Stop();
    // A short palette would otherwise be out of sight at the long one's scroll position.
    _scroll->SetNormalizedPosition({0, 0});
}

void BrushView::ClearAll() {
    for (const Ref<Node>& brush : _panel->Children()) brush->Destroy();
}

void BrushView::NewBrush(int id) {
    const Ref<Node> brush = Node::Make(std::to_string(id), _panel);
    brush->SetSize(_panel->Get<Grid>()->fields.cell);
    CellHelper::SetCellSprite(id, *brush->Add<Image>());
    brush->Add<Button>()->onClick.Add({this, [id] { OnClickBinding(id); }});
}

void BrushView::OnClickBinding(int id) {
    LogHelp::LogDebug(LogLabel::Editor, "binding={}", id);
    BallBrush::Instance->ChangeId(id);
}
