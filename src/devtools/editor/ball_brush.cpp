#include "devtools/editor/ball_brush.h"

#include "board/ball_config.h"
#include "devtools/editor/cell_helper.h"
#include "devtools/editor/edited_board.h"
#include "devtools/editor/level_editor.h"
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
    if (id != GiftBallId && !BrushView::Instance->IsForPools()) GiftPoolIndex = 0;
    _tag->SetOn(id == GiftBallId);
    _tagLabel->SetText(PoolName(GiftPoolIndex));
}

void BallBrush::OnPanClicked() {
    const Ref<Node> panels = LevelEditor::Instance->node->Find("Panel");
    if (_id == ButtonLinkId) {
        panels->Find("ButtonLinkPanel")->SetOn(true);
    } else if (_id == GiftBallId) {
        panels->Find("BallPoolPanel")->SetOn(true);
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
    _isForPools = false;
    Fill(ids);
}

void BrushView::Init(std::span<const int> ids, bool isForPools) {
    _isForPools = isForPools;
    Fill(ids);
    BallBrush::Instance->ChangeId(ids.front());
}

void BrushView::Fill(std::span<const int> ids) {
    constexpr int Rows = 3;
    for (const Ref<Node>& brush : _panel->Children()) brush->Destroy();
    Grid& grid = *_panel->Get<Grid>();
    grid.fields.columns = int(ids.size() + Rows - 1) / Rows;
    for (const int id : ids) {
        const Ref<Node> brush = Node::Make(std::to_string(id), _panel);
        brush->SetSize(grid.fields.cell);
        CellHelper::SetCellSprite(id, *brush->Add<Image>());
        brush->Add<Button>()->onClick.Add({this, [id] { BallBrush::Instance->ChangeId(id); }});
    }
}
