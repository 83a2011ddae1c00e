#include "devtools/editor/cell_helper.h"

#include <algorithm>

#include "assets/sprite_atlas_mgr.h"
#include "board/pieces/ball_config.h"
#include "engine/graphics/image.h"

namespace {

bool IsNeedTurn(BubbleType kind) {
    return kind >= BubbleType::OneLock && kind <= BubbleType::LineFetters;
}

}  // namespace

void CellHelper::SetCellSprite(int id, Image& picture) {
    constexpr int Ice = 1001;
    constexpr float Pale = 0.7f;
    const auto& all = BallConfMgr::Instance().TotalConfigs();  // includes brushes that aren't balls
    const auto ball = std::ranges::find(all, id, &BallConfig::Id);
    if (ball == all.end()) return picture.SetPicture({});
    const bool isPale = id == Ice || (ball->ClassType == BubbleType::FireFly && ball->Param() > 0);
    picture.SetPicture(SpriteAtlasMgr::GetGameSprite(ball->_sprite));
    picture.SetAlpha(isPale ? Pale : 1);
    constexpr float WallTurns[] = {0, -60, 60};
    const bool isWall = ball->ClassType == BubbleType::ReboundBall;
    picture.node->SetRotation(isWall                        ? WallTurns[ball->Param() % 3]
                              : IsNeedTurn(ball->ClassType) ? float(ball->Param() * 60)
                                                            : 0);
}

bool CellHelper::IsSwitchPan(int id) {
    const BubbleType kind = BallConfMgr::Instance().GetBallType(id);
    return kind >= BubbleType::OneLock && kind <= BubbleType::Radial;
}
