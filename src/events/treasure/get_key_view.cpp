// Win popup of a garden round. The key and the medal are already granted when it opens.
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/treasure/gift_bag_module.h"
#include "level_ui/win_view.h"

namespace {

class GetKeyView final : public WinView {
public:
    void ReinvokeInOnEnable() override {
        WinView::ReinvokeInOnEnable();
        const int round = GiftBagModule::Get().GiftLevel - 1;
        _level->SetKey("^round", {std::to_string(round)});
        _getKeyAni->Play("FX_UI_GetKey_Start");
    }

private:
    Part<Text> _level{this, "LevelImg/Level"};
    Part<Animator> _getKeyAni{this, ""};
};
const Registered<GetKeyView> GetKeyViewClass("GetKeyView");

}  // namespace
