// Build-time constants, the keys of saved records and the keys of the GlobalConf table (global_conf.h).
#pragma once
#include <array>

#include "foundation/prop_id.h"

namespace GlobalConfig {

inline constexpr const char* BundleVersion = "1.38.0";
inline constexpr int BundleVersionCode = 1090;
inline constexpr const char* Scheme = "varnelorbnestdecor";  // of deep links
inline constexpr int DailySecondsPerDay = 86400;
inline constexpr int RandomBallId = 5;  // a ball of random colour
inline constexpr std::array SkillBallIds = {22, 23, 24, 33, 34, 35, 36, 50, 63, 68, 73, 84, 85, 86, 88};
inline constexpr std::array BoosterPropId = {PropID::ThreeBallBooster, PropID::FiveMovesBooster, PropID::EnergyBooster,
                                             PropID::ThreeMovesBooster};
// Not used by the game
inline constexpr int PerEnergyCost = 30, SkillEnergyFull = 160, CollectStartLevel = 25;

// The keys of the saved records.
inline constexpr const char* SettingDBName = "setting";
inline constexpr const char* UserDBName = "user";
inline constexpr const char* AreaDBName = "area";
inline constexpr const char* PropDBName = "prop";
inline constexpr const char* AdsDBName = "ads";
inline constexpr const char* SignActDBName = "signact";
inline constexpr const char* GiftBagDBName = "giftroom";
inline constexpr const char* CollectActDBName = "collectact";
inline constexpr const char* PiggyBankDBName = "piggyBankinfo";
inline constexpr const char* CakePackDBName = "cakePackinfo";
inline constexpr const char* MagicHatDBName = "magicHatinfo";
inline constexpr const char* MagicHatRewardDBName = "magicHatRewardinfo";
inline constexpr const char* RaceDBName = "raceinfo";
inline constexpr const char* GoldPassDBName = "goldPassinfo";
inline constexpr const char* ChristmasGiftDBName = "christmasGiftinfo";
inline constexpr const char* NewYearGiftDBName = "newyearGiftinfo";
inline constexpr const char* ValentineGiftDBName = "valentineGiftinfo";
inline constexpr const char* AppPurchaseDBName = "purchase";
inline constexpr const char* AppInfoDBName = "appinfo";

// Rewards are flat lists: item, count, item, count. A list "by count" is indexed by purchases; its last entry repeats.
inline constexpr const char* LevelMaxValue = "4";
inline constexpr const char* BaseLevelReward = "5";  // gold of a won level; the next two for harder ones
inline constexpr const char* HardAdditional = "6";
inline constexpr const char* SuperHardAdditional = "7";
inline constexpr const char* FiveMovePropCost = "8";  // 8 to 10, 20 to 22: three bundles of count, gold
inline constexpr const char* TreeBallPropCost = "9";
inline constexpr const char* RandomPowerPropCost = "10";
inline constexpr const char* BuyMovesCost = "11";  // list by count, as BuyMovesNum
inline constexpr const char* BuyRocketGunCost = "20";
inline constexpr const char* BuyRainbowBallCost = "21";
inline constexpr const char* BuyWhirlwindCost = "22";
inline constexpr const char* BuyFullLives = "23";
inline constexpr const char* WatchAdsRandBooster = "31";
inline constexpr const char* InterstitialAdsUnlock = "32";
inline constexpr const char* BuyMovesNum = "33";
inline constexpr const char* TreasureEndTime = "40";  // an end, Unix seconds as text; days between ends
inline constexpr const char* BuyPowerPrice = "41";    // list by count, for players from before 1.37
inline constexpr const char* NewcomeGift_1 = "42";    // levels to win, and the list of rewards
inline constexpr const char* NewcomeGift_2 = "43";
inline constexpr const char* NewcomeGift_3 = "44";
inline constexpr const char* VersionUpdateTipBg = "50";  // text: a picture
inline constexpr const char* NewRoomUpdate = "51";
inline constexpr const char* AutoPopLevelView = "52";      // list: first and last level
inline constexpr const char* JokerReplayCost = "53";       // list by count
inline constexpr const char* MagicHatPreviewLevel = "56";  // list: first level, and the one after the last
inline constexpr const char* RacePreviewLevel = "57";
inline constexpr const char* RoleClothesOpenLevel = "58";
inline constexpr const char* SignOpenLevel = "59";
inline constexpr const char* CollectOpenLevel = "60";
inline constexpr const char* CakeOpenLevel = "61";
inline constexpr const char* PiggyOpenLevel = "62";
inline constexpr const char* MagicOpenLevel = "63";
inline constexpr const char* DoubleCoinsOpenLevel = "64";
inline constexpr const char* GoldPassOpenLevel = "65";
inline constexpr const char* GoldPassEveryRewards = "66";
inline constexpr const char* ChristmasGiftOpenLevel = "67";
inline constexpr const char* NewYearGiftOpenLevel = "68";
inline constexpr const char* ValentineOpenLevel = "69";
inline constexpr const char* ReturnReward1 = "70";
inline constexpr const char* ReturnReward2 = "71";
inline constexpr const char* GachaRewards = "72";
inline constexpr const char* GachaWeight = "73";
inline constexpr const char* WinSteakOpenLevel = "74";
inline constexpr const char* AdsOpenLevel = "75";
inline constexpr const char* NewBuyPowerPrice = "76";

}  // namespace GlobalConfig
