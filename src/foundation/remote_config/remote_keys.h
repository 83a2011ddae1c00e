// The keys of the remote configuration. Their defaults are in fire_base_helper.cpp.
#pragma once

namespace RemoteVideoAdsKey {
inline constexpr const char* FreeLives = "video_ad_free_lives";
inline constexpr const char* StoreCoin = "video_ad_store_coin";
inline constexpr const char* LuckySpin = "video_ad_lucky_spin";
inline constexpr const char* FreeBooster = "video_ad_free_booster";
inline constexpr const char* PlayOn = "video_ad_play_on";
inline constexpr const char* PlayOnMoreNum = "video_ad_play_on_more";
inline constexpr const char* FreeSkillPowerAds = "video_ad_free_skillpower";
inline constexpr const char* PlayOnAdsNum = "video_ad_play_on_num";
inline constexpr const char* StartMagicAdsNum = "video_ad_magichat_start_num";
inline constexpr const char* DoubleCoinsAdsNum = "video_ad_double_coins_num";
inline constexpr const char* TurnTableCoolTime = "video_ad_turntable_cooltime";
inline constexpr const char* GachaAdsNum = "video_ad_gacha_num";
inline constexpr const char* GachaCoolTime = "video_ad_gacha_cooltime";
inline constexpr const char* FreeSkillPower = "video_ad_free_skill";
inline constexpr const char* StartJokerAdsNum = "video_ad_joker_start_num";
}  // namespace RemoteVideoAdsKey

namespace RemoteInterstitialKey {
inline constexpr const char* FailValue = "interstitial_ad_fail_value";
inline constexpr const char* WinValue = "interstitial_ad_win_value";
inline constexpr const char* Levels = "interstitial_ad_levels";
}  // namespace RemoteInterstitialKey

namespace RemoteAppInfo {
inline constexpr const char* LastestVersion = "appinfo_lastest_version";
}  // namespace RemoteAppInfo

namespace RemoteGameInfo {
inline constexpr const char* PraiseBuild = "gameinfo_praise_build";
inline constexpr const char* PraiseLevels = "gameinfo_praise_levels";
inline constexpr const char* SlowStartRange = "gameinfo_slow_start_range";
inline constexpr const char* MagicHatCoolTime = "gameinfo_magichat_cooltime";
inline constexpr const char* MagicHatDuration = "gameinfo_magichat_duration";
inline constexpr const char* RaceCoolTime = "gameinfo_race_cooltime";
inline constexpr const char* RaceDuration = "gameinfo_race_duration";
inline constexpr const char* JokerRandomBonus = "gameinfo_joker_random_bonus";
}  // namespace RemoteGameInfo

namespace FirebaseConstant {
inline constexpr const char* kConfigKeyAdMediation = "ad_mediation";
inline constexpr const char* kConfigKeyAdMediationFill = "ad_mediation_fill";
inline constexpr const char* kConfigKeyAdANRUserCoolTime = "ad_anr_cool_hours";
inline constexpr const char* kConfigKeyAdConsentDisable = "ad_consent_disable";
inline constexpr const char* kConfigKeyAdAutoCacheDisabled = "ad_auto_cache_disabled";
inline constexpr const char* kConfigKeyLatestVersion = "latest_client_version";
}  // namespace FirebaseConstant
