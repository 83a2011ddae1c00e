// Sends analytics events and user properties: TAManager::CoinsChanged({TACoinBonus::DailyBonus, 100}). Events are
// dropped before Init (exceptions are queued), for test players (stored setting "TestPlayer" 1), and if their amount is
// 0.
#pragma once
#include <memory>
#include <string>

#include "foundation/analytics/ta_events.h"

class AnalyticsService;
enum class ABTestLevel;
enum class ABTestTag;
enum class VLLanguageType;

namespace TAManager {

void SetService(std::unique_ptr<AnalyticsService> service);  // before Init; without one nothing is sent
void Init();
std::string GetDistinctId();  // "" before Init

void AppLaunch(bool isFirstLaunch, VLLanguageType gameLanguage, int unlockLevel, int userCoins);  // calls Init
void AppResume();
void LevelEnd(const TAEventLevel& level, int userCoins, int unlockLevel);
void Pay(const TAEventPay& pay);
void VideoAdCompleted(const TAEventVideoAd& video);
void CoinsChanged(const TAEventCoins& change);
void AttireCoinsChanged(const TAEventAttireCoins& change);
void AttireClothesGet(int clothesIndex, TAAttireClothesFrom from);
void CollectUpgrade(const TAEventCollectUpgrade& upgrade);
void ExceptionReport(const TAEventException& exception);
void ClaimRoomGift(const TAEventRoomGiftClaim& claim);
void MagicHatStart(TAMagicHatOpenType type, int curLevel, int curCoins);
void MagicHatEnd(const TAEventMagicHat& round);
void RaceStart(RaceChallengeType type, int round);
void RaceEnd(RaceChallengeType type, int round, int ranking, int level);

void ABTestStart(ABTestTag tag);
void ABTestLevelStart(ABTestLevel level);
void SetStartUseTime(int milliseconds);
void ResetStartUseTime();

// Not called by the game
void CakePackOpen(const TAEventCakePack& pack);

}  // namespace TAManager
