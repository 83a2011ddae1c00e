// Preloads the events' popups and pictures in the background.
#include <algorithm>

#include "assets/aab_define.h"
#include "assets/webp_async_loader.h"
#include "events/collect/collect_act_module.h"
#include "events/install.h"
#include "events/race/race_module.h"
#include "events/treasure/gift_bag_module.h"
#include "foundation/player_avatar_helper.h"
#include "services/ads/ads_module.h"
#include "ui/popups/ui_mgr.h"

void PrepareDailyPopups() {
    UIMgr::Instance->TryPrepareView("SignView");
    if (Ads().IsShownAds) UIMgr::Instance->TryPrepareView("Turntable");
}

void PrepareRacerAvatars() {
    // Outside the race, returns before two whole lists of pictures are prepared.
    if (!Race().IsOpen()) return;
    // The lists hold names inside AvatorGroup, so the group goes in front of each.
    const auto prepare = [](const char* name) { Picture(std::string(AABDefine::AvatorGroup) + "/" + name).Prepare(); };
    std::ranges::for_each(PlayerAvatarHelper::FramePathList, prepare);
    std::ranges::for_each(PlayerAvatarHelper::AvatarPathList, prepare);
}

void PrepareLevelEndPictures() {
    WebpAsyncLoader& loader = WebpAsyncLoader::Instance();
    // Only one of the two is prepared: the key while the garden's treasure is open, otherwise the
    // star.
    loader.TryPrepare(Garden().IsOpenTreasure ? AABDefine::BigKey : AABDefine::BigStar);
    const CollectActModule& collect = CollectEvent();
    // Skipped once the event has ended, even if IsInCollectAct still holds.
    if (collect.IsInCollectAct() && !collect.IsEndCollectAct()) loader.TryPrepare(AABDefine::RetainRole);
    loader.TryPrepare(AABDefine::GetStarBg1);
}
