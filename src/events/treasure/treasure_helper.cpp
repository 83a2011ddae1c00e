/*
 * Decides whether the garden can be joined or shown, fixes the player's own end time, and loads
 * and frees the garden's assets. It keeps no state of its own: the answers come from the saved
 * garden, the player's level and the configured end.
 */
#include "events/treasure/treasure_helper.h"

#include "assets/aab_define.h"
#include "assets/main_object_loader.h"
#include "assets/res_mgr.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "events/treasure/gift_bag_module.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/level_conf_mgr.h"
#include "level/run/game_data_mgr.h"

bool TreasureHelper::IsPastLastLevel() {
    return LevelConfMgr::IsLevelMax(User().Level);
}

bool TreasureHelper::JudgeOpenTreasure() {
    return IsPastLastLevel() && UtcTimeUtil::Now() < GlobalConf::GetTreasureEnd();
}

bool TreasureHelper::JudgeInitInTreasure() {
    const GiftBagModule& garden = Garden();
    LogHelp::LogDebug(LogLabel::Treasure, "JudgeInitInTreasure: {} {} {}", garden.IsInTreasureRoom,
                      garden.IsOpenTreasure, User().Level);
    // A player already in the garden stays there whatever the level; one who has merely joined is
    // taken there once the ordinary levels are used up.
    return garden.IsInTreasureRoom || (garden.IsOpenTreasure && IsPastLastLevel());
}

void TreasureHelper::InitEndTime() {
    // An end time is not moved once the garden is open.
    if (Garden().IsOpenTreasure) return;
    GameDataMgr::Instance().ResetGameBack();
    int64_t end = GlobalConf::GetTreasureEnd();
    if (end == 0) return;
    const int64_t now = UtcTimeUtil::Now();
    // With 20 minutes left the player gets a full 60. An end already past is not extended, and the
    // garden is then not unlocked below.
    if (end > now && end < now + UtcTimeUtil::HourSecond) {
        LogHelp::LogDebug(LogLabel::Treasure, "Time < 60min, Set Time = 60min!! ");
        end = now + UtcTimeUtil::HourSecond;
    }
    LogHelp::LogDebug(LogLabel::Treasure, "InitEndTime: {}", end);
    Garden().SetEndTime(end);
    if (end > now) Garden().SetTreasureState(TreasureState::Unlock);
}

void TreasureHelper::PrepareRes() {
    MainObjectLoader::Instance().TryPrepare(MainObjectLoader::Garden);
    Picture(AABDefine::TreasureBg).Prepare();
}

void TreasureHelper::LoadTreasureBG() {
    ResMgr::Instance->CreateBgSprte(AABDefine::TreasureBg);
}

void TreasureHelper::ReleaseRes() {
    LogHelp::LogDebug(LogLabel::Treasure, "ReleaseRes!!");
    MainObjectLoader::Instance().Release(MainObjectLoader::Garden);
}
