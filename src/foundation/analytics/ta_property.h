// The names of analytics events, user properties and event properties.
#pragma once

namespace TAProperty {

constexpr double TA_APP_LAUNCH_COOL_TIME = 300;  // seconds before a return to the app counts as a start

constexpr char TA_EVENT_APP_START[] = "qz_app_start";
constexpr char TA_EVENT_TC_LEVEL_END[] = "qz_tc_level_end";
constexpr char TA_EVENT_LEVEL_END[] = "qz_level_end";
constexpr char TA_EVENT_PAY[] = "qz_pay";
constexpr char TA_EVENT_VIDEO_COMPLETED[] = "qz_video_completed";
constexpr char TA_EVENT_COINS_CONSUME[] = "qz_coins_consume";
constexpr char TA_EVENT_COINS_BONUS[] = "qz_coins_bonus";
constexpr char TA_EVENT_ATTIRE_COINS_CONSUME[] = "qz_attire_coins_consume";
constexpr char TA_EVENT_ATTIRE_COINS_BONUS[] = "qz_attire_coins_bonus";
constexpr char TA_EVENT_ATTIRE_CLOTHES_GET[] = "qz_attire_clothes_get";
constexpr char TA_EVENT_COLLECT_UPGRADE[] = "qz_collect_upgrade";
constexpr char TA_EVENT_EXCEPTION[] = "qz_exception";
constexpr char TA_EVENT_CAKEPACK[] = "qz_sweet_sale_open";
constexpr char TA_EVENT_ROOM_GIFT_CLAIM[] = "qz_room_gift_claim";
constexpr char TA_EVENT_MAGIC_HAT_START[] = "qz_magic_hat_start";
constexpr char TA_EVENT_MAGIC_HAT_END[] = "qz_magic_hat_end";
constexpr char TA_EVENT_RACE_START[] = "qz_race_start";
constexpr char TA_EVENT_RACE_END[] = "qz_race_end";

constexpr char TA_USER_PROPERTY_LAST_GAME_TIME[] = "qz_last_game_time";
constexpr char TA_USER_PROPERTY_CHANNEL[] = "qz_channel";
constexpr char TA_USER_PROPERTY_IS_PREVIOUS[] = "qz_is_previous";
constexpr char TA_USER_PROPERTY_FIRST_GAME_TIME[] = "qz_first_game_time";
constexpr char TA_USER_PROPERTY_UNLOCK_LEVEL[] = "qz_unlock_level";
constexpr char TA_USER_PROPERTY_LANGUAGE[] = "qz_language";
constexpr char TA_USER_PROPERTY_COINS[] = "qz_coins";
constexpr char TA_USER_PROPERTY_PAY_TOTAL[] = "qz_pay_total";
constexpr char TA_USER_PROPERTY_PAY_TIMES[] = "qz_pay_times";
constexpr char TA_USER_PROPERTY_FIRST_PAY_LEVEL[] = "qz_first_pay_level";
constexpr char TA_USER_PROPERTY_FIRST_PAY_TIME[] = "qz_first_pay_time";
constexpr char TA_USER_PROPERTY_FIRST_PAY_PRODUCT[] = "qz_first_pay_product";
constexpr char TA_USER_PROPERTY_LAST_PAY_LEVEL[] = "qz_last_pay_level";
constexpr char TA_USER_PROPERTY_LAST_PAY_TIME[] = "qz_last_pay_time";
constexpr char TA_USER_PROPERTY_IS_VIDEO_COMPLETED[] = "qz_is_video_completed";
constexpr char TA_USER_PROPERTY_AB_TEST[] = "qz_ab_test";
constexpr char TA_USER_PROPERTY_AB_TEST_LEVEL[] = "qz_ab_test_level";
constexpr char TA_USER_PROPERTY_START_USE_TIME[] = "qz_start_use_time";

constexpr char TA_EVENT_PROPERTY_IS_FIRST_TIME[] = "is_first_time";
constexpr char TA_EVENT_PROPERTY_IS_RESUME[] = "is_resume";
constexpr char TA_EVENT_PROPERTY_LEVEL_TYPE[] = "level_type";
constexpr char TA_EVENT_PROPERTY_LEVEL_ID[] = "level_id";
constexpr char TA_EVENT_PROPERTY_PLAYON_NUM[] = "playon_num";
constexpr char TA_EVENT_PROPERTY_PLAYON_COINS_NUM[] = "playon_coins_num";
constexpr char TA_EVENT_PROPERTY_PLAYON_FREE[] = "playon_free";
constexpr char TA_EVENT_PROPERTY_PLAYON_DISPLAY[] = "playon_display";
constexpr char TA_EVENT_PROPERTY_PLAYON_FREE_DISPLAY[] = "playon_free_display";
constexpr char TA_EVENT_PROPERTY_PLAYON_FREE1_DISPLAY[] = "playon_free1_display";
constexpr char TA_EVENT_PROPERTY_PLAYON_FREE3_DISPLAY[] = "playon_free3_display";
constexpr char TA_EVENT_PROPERTY_USE_COINS[] = "use_coins";
constexpr char TA_EVENT_PROPERTY_GAME_USE_COINS[] = "game_use_coins";
constexpr char TA_EVENT_PROPERTY_END_STATUS[] = "end_status";
constexpr char TA_EVENT_PROPERTY_JOIN_NUM[] = "join_num";
constexpr char TA_EVENT_PROPERTY_ROUND_ID[] = "round_id";
constexpr char TA_EVENT_PROPERTY_REPLENISH_NUM[] = "replenish_num";
constexpr char TA_EVENT_PROPERTY_INVALID_NUM[] = "invalid_num";
constexpr char TA_EVENT_PROPERTY_PRODUCT_ID[] = "product_id";
constexpr char TA_EVENT_PROPERTY_IS_FIRST_PAY[] = "is_first_pay";
constexpr char TA_EVENT_PROPERTY_PAY_MONEY[] = "pay_money";
constexpr char TA_EVENT_PROPERTY_USER_LEVEL[] = "user_level";
constexpr char TA_EVENT_PROPERTY_PAY_SCENE[] = "pay_scene";
constexpr char TA_EVENT_PROPERTY_USER_COINS[] = "user_coins";
constexpr char TA_EVENT_PROPERTY_PAY_COINS[] = "pay_coins";
constexpr char TA_EVENT_PROPERTY_VIDEO_SCENE[] = "video_scene";
constexpr char TA_EVENT_PROPERTY_TODAY_COMPLETED[] = "today_completed";
constexpr char TA_EVENT_PROPERTY_COINS[] = "coins";
constexpr char TA_EVENT_PROPERTY_CONSUME_SCENE[] = "consume_scene";
constexpr char TA_EVENT_PROPERTY_BONUS_SCENE[] = "bonus_scene";
constexpr char TA_EVENT_PROPERTY_ATTIRE_COINS[] = "attire_coins";
constexpr char TA_EVENT_PROPERTY_ATTIRE_CONSUME_SCENE[] = "attire_consume_scene";
constexpr char TA_EVENT_PROPERTY_ATTIRE_BONUS_SCENE[] = "attire_bonus_scene";
constexpr char TA_EVENT_PROPERTY_ATTIRE_CLOTHES_ID[] = "attire_clothes_id";
constexpr char TA_EVENT_PROPERTY_ATTIRE_CLOTHES_FROM[] = "attire_clothes_from";
constexpr char TA_EVENT_PROPERTY_COLLECT_TYPE[] = "collect_type";
constexpr char TA_EVENT_PROPERTY_LEVEL_NUM[] = "level_num";
constexpr char TA_EVENT_PROPERTY_STAGE[] = "stage";
constexpr char TA_EVENT_PROPERTY_EXCEPTION_CODE[] = "exception_code";
constexpr char TA_EVENT_PROPERTY_END_DATE[] = "end_date";
constexpr char TA_EVENT_PROPERTY_ROOM_ID[] = "room_id";
constexpr char TA_EVENT_PROPERTY_MAGIC_HAT_OPEN_TYPE[] = "magic_hat_open_type";
constexpr char TA_EVENT_PROPERTY_MAGIC_HAT_REVIVE_COINS[] = "magic_hat_revive_coins";
constexpr char TA_EVENT_PROPERTY_CONSUME_COINS[] = "consume_coins";
constexpr char TA_EVENT_PROPERTY_BONUS_COINS[] = "bonus_coins";
constexpr char TA_EVENT_PROPERTY_MAGIC_HAT_END_STATUS[] = "magic_hat_end_status";
constexpr char TA_EVENT_PROPERTY_MAGIC_HAT_REVIVE_FREE[] = "magic_hat_revive_free";
constexpr char TA_EVENT_PROPERTY_RACE_OPEN_TYPE[] = "race_open_type";
constexpr char TA_EVENT_PROPERTY_RACE_OPEN_ROUND[] = "race_open_round";
constexpr char TA_EVENT_PROPERTY_RACE_PLAYER_RANKING[] = "race_player_ranking";
constexpr char TA_EVENT_PROPERTY_RACE_PLAYER_LEVELS[] = "race_player_levels";

}  // namespace TAProperty
