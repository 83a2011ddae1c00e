#include "devtools/editor/cell_helper.h"

#include <algorithm>

#include "assets/sprite_atlas_mgr.h"
#include "balls/round_balls.h"
#include "board/pieces/ball_config.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"

namespace {

constexpr const char* ModelName = "EditorPfb";

struct ColorSprites {
    const char *background = "", *top = "", *plain = "";
};

ColorSprites SpritesOf(EColorType color) {
    constexpr ColorSprites Sprites[] = {{"", "icon_10022", ""},
                                        {"icon_10021", "icon_10022", "icon_60001"},
                                        {"icon_10023", "icon_10024", "icon_60003"},
                                        {"icon_10025", "icon_10026", "icon_60007"},
                                        {"icon_10027", "icon_10028", "icon_60005"}};
    return size_t(color) < std::size(Sprites) ? Sprites[size_t(color)] : ColorSprites();
}

void SetDoubleColorBall(const BallConfig& ball, Node& model) {
    model.Get<Image>()->SetPicture(SpriteAtlasMgr::GetGameSprite(SpritesOf(ball.ColorType).background));
    model.Find("TopColor")
        ->Get<Image>()
        ->SetPicture(SpriteAtlasMgr::GetGameSprite(SpritesOf(EColorType(ball.Param())).top));
}

void SetCellPrefad(const BallConfig& ball, Image& picture) {
    picture.SetAlpha(0);  // hides what the cell showed before
    picture.node->SetRotation(0);
    const Ref<Node> model = ball.EditorPfb().empty() ? nullptr : Assets::Make(ball.EditorPfb(), picture.node);
    if (!model) return;
    model->SetName(ModelName);
    model->SetSiblingIndex(0);
    if (ball.ClassType == BubbleType::DoubleColorBall) SetDoubleColorBall(ball, *model);
}

void CleanImgEditorPfb(Image& picture) {
    if (const Ref<Node> model = picture.node->Find(ModelName)) model->Destroy();
}

bool IsNeedTurn(BubbleType kind) {
    return kind >= BubbleType::OneLock && kind <= BubbleType::LineFetters;
}

}  // namespace

void CellHelper::SetCellSprite(int id, Image& picture) {
    const auto& all = BallConfMgr::Instance().TotalConfigs();  // includes brushes that aren't balls
    const auto ball = std::ranges::find(all, id, &BallConfig::Id);
    if (ball != all.end()) return SetCellSprite(*ball, picture);
    CleanImgEditorPfb(picture);
    picture.SetPicture({});
}

void CellHelper::SetCellSprite(const BallConfig& ball, Image& picture) {
    constexpr int Ice = 1001;
    constexpr float Pale = 0.7f;
    CleanImgEditorPfb(picture);
    if (ball.Sp().empty()) return SetCellPrefad(ball, picture);
    const bool isPale = ball.Id == Ice || (ball.ClassType == BubbleType::FireFly && ball.Param() > 0);
    picture.SetPicture(SpriteAtlasMgr::GetGameSprite(ball.Sp()));
    picture.SetAlpha(isPale ? Pale : 1);
    const bool isWall = ball.ClassType == BubbleType::ReboundBall;
    picture.node->SetRotation(isWall                       ? ReboundBall::Degrees(ball.Param())
                              : IsNeedTurn(ball.ClassType) ? float(ball.Param() * 60)
                                                           : 0);
}

const char* CellHelper::GetColorSprite(EColorType color) {
    return SpritesOf(color).plain;
}

bool CellHelper::IsSwitchPan(int id) {
    const BubbleType kind = BallConfMgr::Instance().GetBallType(id);
    return kind >= BubbleType::OneLock && kind <= BubbleType::Radial;
}
