// Panels keep clear of the screen's cut-out and home bar; backgrounds fill it.
#include "core/platform_facts.h"
#include "engine/platform/settings.h"
#include "engine/scene/registered.h"
#include "support/scene_test.h"

namespace {

class SafeArea : public SceneTest {
protected:
    ~SafeArea() override {
        Platform().safeTop = Platform().safeBottom = 0;
        StoredSettings().Delete("playerOffset");
    }
    Ref<Node> MakePanel() {
        const Ref<Node> panel = Node::Make("Panel", scene);
        Placement placement = panel->GetPlacement();
        placement.anchor.stretchY = true;
        panel->SetPlacement(placement);
        panel->Add(*FindClass("SafeAreaOffset"));
        return panel;
    }
};

TEST_F(SafeArea, ADeeperCutOutMovesEveryPanelAndIsRemembered) {
    const Ref<Node> first = MakePanel();
    EXPECT_EQ(first->GetPlacement().inset.top, 0);

    Platform().safeTop = 80;
    Platform().safeBottom = 41;
    const Ref<Node> second = MakePanel();
    EXPECT_EQ(first->GetPlacement().inset.top, 45);
    EXPECT_EQ(second->GetPlacement().inset.top, 45);
    EXPECT_EQ(second->GetPlacement().inset.bottom, 0) << "only from its next activation on";

    Platform().safeTop = 0;
    second->SetOn(false);
    second->SetOn(true);
    EXPECT_EQ(second->GetPlacement().inset.top, 45);
    EXPECT_EQ(second->GetPlacement().inset.bottom, 20);
}

using LongPhone = SceneTest;

TEST_F(LongPhone, EnlargesABackgroundThatIsShorter) {
    for (const auto& [height, scale] : {std::pair{2340.0f, 1.0f}, {2640.0f, 2640 / 2600.0f}}) {
        World::SetScreenPixels({1080, height});
        const Ref<Node> room = Node::Make("Room", scene);
        room->SetSize({1440, 2600});
        room->Add(*FindClass("CoverHeight"));
        EXPECT_FLOAT_EQ(room->Scale().y, scale);
    }
}

}  // namespace
