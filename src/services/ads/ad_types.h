// Enums and constants shared by the ad code.
#pragma once

enum class AdKind { Interstitial, Video };  // full-screen ad between screens; rewarded video

// These values are stored in the remote config and in save files.
enum class AdMediation { None, Admob, IronSource };
enum class AdMediationFill { All, OnlyHigh };
enum class AdUserANRRate { Unknow, Normal, Slow, Suspected, Critical };  // how badly a network froze the app

namespace AdConstant {  // seconds

constexpr double AdCacheOutdatedInterval = 3000;
constexpr double AdPreparingTimeoutInterval = 120;
constexpr float AdANRTimeSlow = 0.8f, AdANRTimeSuspected = 2, AdANRTimeCritical = 5.1f;
constexpr float AdVideoExtraPrepareDelay = 15;

}  // namespace AdConstant
