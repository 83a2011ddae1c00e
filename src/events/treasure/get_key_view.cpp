// Win popup of a garden round. The key and the medal are already granted when it opens.
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/treasure/gift_bag_module.h"
#include "foundation/saves/runtime_data.h"
#include "level_ui/win_view.h"

namespace {

class GetKeyView final : public WinView {
public:
    void ReinvokeInOnEnable() override {
        WinView::ReinvokeInOnEnable();
        const int round = Garden().GiftLevel - 1;
        _level->SetKey("^round", {std::to_string(round)});
        _goldNum->SetText(Runtime().ReturnIsDoubleTreasure() ? "2" : "1");
        _getKeyAni->Play("FX_UI_GetKey_Start");
    }

private:
    Part<Text> _level{this, "LevelImg/Level"}, _goldNum{this, "GoldNum"};
    Part<Animator> _getKeyAni{this, ""};
};
const Registered<GetKeyView> GetKeyViewClass("GetKeyView");

}  // namespace
