#include "core/event_bus.h"
#include "support/level_scene.h"

namespace {

// What the left and the right plaque show.
std::vector<std::string> Plaques() {
    std::vector<std::string> names;
    for (const char* side : {"LeftAT", "RightAT"}) {
        const Ref<Node> title = MainGame::Instance->node->Find(side);
        if (title) names.push_back(title->Find("Plaque")->Get<Sprite>()->fields.picture.Key());
    }
    return names;
}

TEST(SkillTitles, NameTheSkillsOfARound) {
    using Names = std::vector<std::string>;
    const LevelScene level("r");
    level.UntilReady();
    MainGame& stage = *MainGame::Instance;
    for (const auto& [skill, names] : std::vector<std::pair<SkillType, Names>>{
             {SkillType::ThreeCircle, {"board/plaque-bomb", "board/plaque-bomb"}},
             {SkillType::ThreeCircle, {"board/plaque-bomb", "board/plaque-bomb"}},
             {SkillType::OneRow, {"board/plaque-bomb", "board/plaque-can"}},
             {SkillType::OneCol, {"board/plaque-advanced", "board/plaque-advanced"}},
             {SkillType::ThreeArea, {"board/plaque-ultimate", "board/plaque-ultimate"}},
         }) {
        stage.AddSkillAT(skill);
        EXPECT_EQ(Plaques(), names);
    }
    EnumEvent::Dispatch(EventDefine::GameRoundEnd);
    EXPECT_EQ(Plaques(), Names());
}

}  // namespace
