/*
 * Finds the goal picture through the game mode of the level's configuration. PrepareTargetSprite
 * requests it early, and GetTargetSprite fetches it later, waiting if necessary. ShowTarget puts
 * it on an image together with the parts that suit the mode.
 */
#include "scenes/level_controller.h"

#include "assets/webp_async_loader.h"
#include "engine/base/log.h"
#include "engine/text/text.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/game_modes.h"
#include "foundation/tables/level_conf.h"
#include "foundation/tables/level_conf_mgr.h"
#include "scenes/neighbours.h"

namespace {

// A goalPicture "X" becomes "Common/X.bytes". The result is empty if there is no mode, and callers
// test for that.
std::string GetTargetSpriteName() {
    const std::optional<GameType> mode = ConfigMgr::Instance().GetConfGameType();
    return mode ? "Common/" + std::string(InfoOf(*mode).goalPicture) + ".bytes" : "";
}

}  // namespace

void LevelController::PrepareTargetSprite() {
    // Must come first, since the mode is read from this configuration.
    ConfigMgr::Instance().CheckAndLoadConf();
    const bool isPastLast = LevelConfMgr::IsLevelMax(User().Level);
    // Past the last level there is nothing to prepare, unless a treasure round was joined.
    const std::string name = isPastLast && !Neighbours::joinedTreasureRound() ? "" : GetTargetSpriteName();
    if (name.empty()) return;
    WebpAsyncLoader::Instance().TryPrepare(name);
    LogDebug("PrepareTargetSprite + {}", name);
}

Picture LevelController::GetTargetSprite() {
    const std::string name = GetTargetSpriteName();
    return name.empty() ? Picture() : WebpAsyncLoader::Instance().GetOrWaitLoad(name);
}

void LevelController::ShowTarget(Image& target) {
    target.SetPicture(GetTargetSprite());
    // The image may still show the parts of another mode. If there is no mode, they all stay
    // hidden.
    for (const Ref<Node>& child : target.node->Children()) child->SetOn(false);
    const std::optional<GameType> mode = ConfigMgr::Instance().GetConfGameType();
    if (!mode) return;
    // A mode with a child of its own name shows just that one. The others share "title", with the
    // mode's text.
    if (const Ref<Node> own = target.node->Find(InfoOf(*mode).name)) return own->SetOn(true);
    const Ref<Node> title = target.node->Find("title");
    title->SetOn(true);
    if (const Ref<Text> text = title->Get<Text>()) text->SetKey(InfoOf(*mode).goalText);
}
