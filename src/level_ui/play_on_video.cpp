#include "level_ui/play_on_video.h"

#include "board/game_base.h"
#include "board/game_type.h"
#include "level/bottom_game_ctrl.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "services/ads/ads_mgr.h"
#include "services/ads/ads_module.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

void PlayEnergyReward() {
    MainGame::Instance->BottomGameTf()->Get<BottomGameCtrl>()->PlayRandEneryByPos({1.5f, 0});
}

// They come as those of a clock ball do.
Routine AddWhilePlaying(int balls) {
    co_await Until([] { return GameTypeMgr::Instance().StateIsPlayGame(); });
    BornBoxMgr& supply = BornBoxMgr::Instance();
    const int before = supply.GetRemainNum(), now = supply.AddBalls(balls);
    BornBoxCtrl::Instance->UpdateEmitterBall(now, before, true);
    BornBoxCtrl::Instance->UpdateBallCount(now, true);
}

}  // namespace

bool IsHideWatchAdsBtn() {
    const GameDataMgr& attempt = GameDataMgr::Instance();
    return !AdsMgr::Instance().IsVideoReady() || !Ads().HasLeft(FreeVideo::FiveMoves) || attempt.UseAdsAddMove ||
           attempt.BuyMoveNum > 0;
}

bool WatchAdsPlayOnHelper::IsMaxEnergy() {
    const GameBase& board = GameTypeMgr::Instance().GameModel();
    for (const SkillType skill : {SkillType::ThreeCircle, SkillType::OneCol, SkillType::OneRow, SkillType::ThreeArea}) {
        if (board.Level().IsHaveSkill(skill) && !board.IsEnergyFull(GameTypeMgr::SkillTypeToColorType(skill))) {
            return false;
        }
    }
    return true;
}

int PlayOnBalls(int videos) {
    const int balls = videos < 2 ? 3 : videos > 2 && WatchAdsPlayOnHelper::IsMaxEnergy() ? 6 : 5;
    return balls + (Ads().IsOldPlayerPlayOn() ? 2 : 0);
}

void AddLateBalls(int balls) {
    if (MainGame::Instance) MainGame::Instance->Run(AddWhilePlaying(balls));
}

void OnBuySucess(BaseView& offer) {
    const int videos = Ads().PlayOnAdsNum;
    const bool bringsEnergy = videos > 2 && !WatchAdsPlayOnHelper::IsMaxEnergy();
    Ads().ClearPlayOnAdsNum();
    TAEventLevel& report = GameDataMgr::Instance().Report;
    report.PlayOn();
    report.PlayOnForFree(TALevelPlayOnFree::Video);
    UIMgr::Instance->CloseView(offer);  // a late reward may find it covered by the shop
    MainGame::Instance->PlayOn(PlayOnBalls(videos));
    if (bringsEnergy) PlayEnergyReward();
}
