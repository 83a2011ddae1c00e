// Version number (major.minor.patch), such as "1.38.0".
#pragma once
#include <compare>
#include <string>
#include <string_view>

struct VLVersion {
    VLVersion() = default;
    VLVersion(int major, int minor, int patch) : VersionCode1(major), VersionCode2(minor), VersionCode3(patch) {}
    explicit VLVersion(std::string_view text);  // 0.0.0 unless the text has three parts

    auto operator<=>(const VLVersion&) const = default;
    bool IsEmpty() const { return *this == VLVersion(); }
    // These two ignore the patch number.
    bool IsSame(const VLVersion& other) const {
        return VersionCode1 == other.VersionCode1 && VersionCode2 == other.VersionCode2;
    }
    bool HigherThanTwo(const VLVersion& other) const {
        return VersionCode1 != other.VersionCode1 ? VersionCode1 > other.VersionCode1
                                                  : VersionCode2 > other.VersionCode2;
    }

    int VersionCode1 = 0, VersionCode2 = 0, VersionCode3 = 0;

    // Not called by the game
    std::string ToString() const;
    bool IsSmallerThan(const VLVersion& other) const { return *this < other; }
};
