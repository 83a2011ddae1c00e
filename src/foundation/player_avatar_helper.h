// The selectable avatars and frames; the asset key is "Avatar/" + name + ".bytes". The first of each is the default.
#pragma once
#include <algorithm>
#include <array>
#include <string_view>

namespace PlayerAvatarHelper {

inline constexpr std::array AvatarPathList = {"common_avatar_001", "common_avatar_002", "common_avatar_003",
                                              "common_avatar_004", "common_avatar_005", "common_avatar_006",
                                              "common_avatar_007", "common_avatar_008", "common_avatar_009"};
inline constexpr std::array FramePathList = {"common_avatar_101", "common_avatar_102", "common_avatar_103",
                                             "common_avatar_104", "common_avatar_105", "common_avatar_106"};

inline bool IsAvatar(std::string_view name) {
    return std::ranges::count(AvatarPathList, name) > 0;
}
inline bool IsFrame(std::string_view name) {
    return std::ranges::count(FramePathList, name) > 0;
}

}  // namespace PlayerAvatarHelper
