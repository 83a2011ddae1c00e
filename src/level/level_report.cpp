#include "level/level_report.h"

#include "foundation/analytics.h"

void LevelReport::Send() const {
    Value::Map properties = {{"level_type", int(LevelType)}, {"level_id", LevelID}};
    const struct {
        const char* name;
        int value;
    } Others[] = {{"playon_num", PlayOnNum},
                  {"playon_coins_num", PlayOnCoinsNum},
                  {"playon_free", int(PlayOnFree)},
                  {"playon_display", PlayOnDisplayNum},
                  {"playon_free_display", PlayOnFreeDisplayNum},
                  {"playon_free1_display", PlayOnFree1DisplayNum},
                  {"playon_free3_display", PlayOnFree3DisplayNum},
                  {"use_coins", UsedCoins},
                  {"game_use_coins", GameUsedCoins},
                  {"end_status", int(EndStatus)},
                  {"join_num", JoinNum},
                  {"round_id", RoundId},
                  {"replenish_num", ReplenishNum},
                  {"invalid_num", InvalidNum}};
    for (const auto& other : Others) {
        if (other.value) properties.push_back({other.name, other.value});
    }
    ReportEvent(LevelType == ::LevelType::Treasure ? "qz_tc_level_end" : "qz_level_end", std::move(properties));
}
