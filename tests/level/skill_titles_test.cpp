#include "core/event_bus.h"
#include "support/level_scene.h"

namespace {

std::vector<std::string> Plaques() {
    std::vector<std::string> names;
    for (const Ref<Node>& child : MainGame::Instance->node->Children()) {
        if (child->Name().ends_with("AT(Clone)")) names.push_back(child->Name().substr(9));
    }
    return names;
}

TEST(SkillTitles, NameTheSkillsOfARound) {
    using Names = std::vector<std::string>;
    const LevelScene level("r");
    level.UntilReady();
    MainGame& stage = *MainGame::Instance;
    for (const auto& [skill, names] : std::vector<std::pair<SkillType, Names>>{
             {SkillType::ThreeCircle, {"BombAT(Clone)", "BombAT(Clone)"}},
             {SkillType::ThreeCircle, {"BombAT(Clone)", "BombAT(Clone)"}},
             {SkillType::OneRow, {"BombAT(Clone)", "CanAT(Clone)"}},
             {SkillType::OneCol, {"AdvancedAT(Clone)", "AdvancedAT(Clone)"}},
             {SkillType::ThreeArea, {"UltimateAT(Clone)", "UltimateAT(Clone)"}},
         }) {
        stage.AddSkillAT(skill);
        EXPECT_EQ(Plaques(), names);
    }
    EnumEvent::Dispatch(EventDefine::GameRoundEnd);
    EXPECT_EQ(Plaques(), Names());
    stage.AddSkillAT(SkillType::RemoveColor);
    EXPECT_EQ(Plaques(), Names(2, "UltimateAT(Clone)"));
    EnumEvent::Dispatch(EventDefine::GameCleanSkill);
    EXPECT_EQ(Plaques(), Names()) << "given up";
}

}  // namespace
