// Placeholder for the wardrobe page while it is locked; shows the unlock level.
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"

namespace {

class AchievementView final : public Component {
public:
    void OnStart() override { InitRoleClothesOpenTxt(); }

private:
    void InitRoleClothesOpenTxt() {
        _text->SetKey("^attire_open.preview", {std::to_string(GlobalConf::GetInt(GlobalConfig::RoleClothesOpenLevel))});
    }

    Part<Text> _text{this, "Image/txt02"};
};

const Registered<AchievementView> AchievementViewClass("AchievementView");

}  // namespace
