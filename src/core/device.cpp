/*
 * Sorts the device into classes by comparing the figures in Platform() with fixed limits. The
 * screen's shape is judged by its height in screen widths. The long-screen answer also depends on
 * the stored cut-out and is kept until SetScreen clears it.
 */
#include "core/device.h"

#include <optional>
#include <utility>

#include "core/log_help.h"
#include "core/platform_facts.h"
#include "core/singleton.h"
#include "core/vl_string.h"
#include "engine/platform/settings.h"

namespace {

constexpr const char* OffsetKey = "playerOffset";

// Cached, so that the layout stays consistent when the stored offset grows.
struct DeviceCache : Singleton<DeviceCache> {
    // Empty until IsGameLongScreen first computes it, and again after SetScreen.
    std::optional<bool> longScreen;
    bool loggedLowEnd = false;
};

double Height() {  // in screen widths
    return double(Platform().screenHeight) / Platform().screenWidth;
}

}  // namespace

bool Device::ISLow() {
    if (Platform().memory < 2001) return true;
    // With memory at 4000, a device is low-end only if it lacks compressed textures; from 6000 on,
    // it isn't in either case.
    const bool isLowEnd = Platform().memory < 6000 && !Platform().compressedTextures;
    // The exchange sets the flag while reading it, so the message is logged once however often
    // this is asked.
    if (isLowEnd && !std::exchange(DeviceCache::Instance().loggedLowEnd, true)) {
        LogHelp::LogDebug(LogLabel::System, "no support ASTC!!!");
    }
    return isLowEnd;
}

bool Device::IsSuperLow() {
    return Platform().memory < 1000;
}

bool Device::IsMoveBottom() {
    return Platform().memory > 5999;
}

void Device::SetScreen(int width, int height) {
    Platform().screenWidth = width;
    Platform().screenHeight = height;
    DeviceCache::Instance().longScreen.reset();
}

bool Device::ISWideScreen() {
    constexpr double Usual = 16.0 / 9;
    // 1536 x 2048 gives 1.33 and is wide. 1080 x 1920 is the usual shape itself; the tolerant
    // comparison keeps rounding from making it wide.
    return Height() < Usual && !VLMath::NearlyEqual(Height(), Usual);
}

bool Device::IsGameLongScreen() {
    constexpr double Long = 35.0 / 18;
    auto& cached = DeviceCache::Instance().longScreen;
    if (!cached) {
        const double free = Height() - StoredSettings().Int(OffsetKey) * Height() / Platform().screenWidth;
        cached = free > Long || VLMath::NearlyEqual(free, Long);
    }
    return *cached;
}

int Device::GetSafeOffset() {
    if (Platform().safeTop > StoredSettings().Int(OffsetKey)) StoredSettings().Set(OffsetKey, Platform().safeTop);
    return StoredSettings().Int(OffsetKey);
}
