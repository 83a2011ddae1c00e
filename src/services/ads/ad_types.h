#pragma once

enum class AdKind { Interstitial, Video };  // between two pages; on request, for a reward

// The numbers of these are in remote values and saved files.
enum class AdMediation { None, Admob, IronSource };
enum class AdMediationFill { All, OnlyHigh };
enum class AdUserANRRate { Unknow, Normal, Slow, Suspected, Critical };  // how badly a network froze the app

namespace AdConstant {  // seconds

constexpr double AdCacheOutdatedInterval = 3000;
constexpr double AdPreparingTimeoutInterval = 120;
constexpr float AdANRTimeSlow = 0.8f, AdANRTimeSuspected = 2, AdANRTimeCritical = 5.1f;
constexpr float AdVideoExtraPrepareDelay = 15;

}  // namespace AdConstant
