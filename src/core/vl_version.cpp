#include "core/vl_version.h"

#include <algorithm>

#include "core/vl_string.h"
#include "engine/base/log.h"

VLVersion::VLVersion(std::string_view text) {
    if (text.empty()) return;
    const auto parts = 1 + std::ranges::count(text, '.');
    if (parts != 3) {
        LogError("Version Format Error:{}", parts);
        return;
    }
    const size_t first = text.find('.'), last = text.rfind('.');
    VersionCode1 = VLString::IntValue(text.substr(0, first));
    VersionCode2 = VLString::IntValue(text.substr(first + 1, last - first - 1));
    VersionCode3 = VLString::IntValue(text.substr(last + 1));
}

std::string VLVersion::ToString() const {
    return fmt::format("{}.{}.{}", VersionCode1, VersionCode2, VersionCode3);
}
