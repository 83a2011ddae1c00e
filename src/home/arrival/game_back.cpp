// Home task after a won level: the star and the gold fly to their counters, then newly unlocked boosters are shown.
#include "core/coroutine_help.h"
#include "foundation/neighbours.h"
#include "home/pages/home_view.h"
#include "home/room/room_girl.h"
#include "home/room/room_view.h"
#include "level/run/game_data_mgr.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "scenes/loading_mgr.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/top_bar.h"

namespace {

bool IsBack() {
    return GameDataMgr::Instance().IsGameBack && !Neighbours::isInGarden();
}

Routine LandStar(Ref<Node> icon) {
    co_await EffectMgr::Instance->FlyStar(icon);
    if (const Ref<RoomGirl> girl = HomeView::Instance->GetRoom()->node->GetBelow<RoomGirl>()) girl->Clap();
}

Routine ShowGameRewards() {
    const Ref<HomeView> home = HomeView::Instance;
    const Ref<TopBar> stars = home->node->Find("TopNode/TopStar")->Get<TopBar>();
    const Ref<TopBar> gold = home->node->Find("TopNode/TopGold")->Get<TopBar>();
    const InputBlock block = Block(Input::Touches);
    co_await Seconds(0.2);
    co_await Until([] { return !LoadingMgr::IsSceneCovered(); });
    const RoutineHandle star = home->Run(LandStar(stars->IconGo()));
    co_await Seconds(0.4);
    co_await AreaEffect::Instance->PlayGoldEffect(GotRewardsEffect::Instance->GetRewardGoldPos(), gold->IconGo(),
                                                  GameDataMgr::Instance().RewardGoldNum);
    gold->UpdateNum();
    co_await star;
    GameDataMgr::Instance().ResetGameBack();
}

void DoGameBack(const Action& done) {
    RunThen(*HomeView::Instance, ShowGameRewards(), [done] {
        const RewardList boosters = GameDataMgr::BoosterGift(GameDataMgr::Instance().Level);
        if (boosters.empty()) return done();
        GotRewardsEffect::Instance->MainShowRewards(0, boosters, done);
    });
}

const RegisterMainTask MainTaskGameBack({EMainTaskType::GameBack, IsBack, DoGameBack});

}  // namespace
