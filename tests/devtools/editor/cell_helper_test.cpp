#include "devtools/editor/cell_helper.h"

#include "assets/sprite_atlas_mgr.h"
#include "board/pieces/ball_config.h"
#include "engine/graphics/image.h"
#include "support/baked_assets.h"
#include "support/player_test.h"
#include "support/scene_test.h"

namespace {

class CellPictures : public PlayerTest {
protected:
    ~CellPictures() override { World::Reset(); }
    const BakedAssets assets;
};

TEST_F(CellPictures, ABallWithoutASpriteShowsItsEditorModel) {
    BallConfMgr::Instance().Init();
    BallConfig redAndBlue = *BallConfMgr::Instance().GetBallConfig(39);
    redAndBlue.SetSprite("");
    const Ref<Node> cell = Node::Make("Cell", World::Scene());
    const Ref<Image> picture = cell->Add<Image>();
    CellHelper::SetCellSprite(redAndBlue, *picture);
    EXPECT_TRUE(cell->Find("EditorPfb/TopColor")->Get<Image>()->fields.picture ==
                SpriteAtlasMgr::GetGameSprite("icon_10026"));
    CellHelper::SetCellSprite(1, *picture);
    EXPECT_EQ(cell->ChildCount(), 0);
    EXPECT_EQ(picture->fields.color.alpha, 1);
}

}  // namespace
