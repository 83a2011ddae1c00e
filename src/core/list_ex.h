// List utilities: random pick, shuffle, pop, unordered removal.
#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "core/log_help.h"
#include "engine/base/random.h"

namespace ListEx {

void Dump(const auto& list) {
    if (!LogHelp::IsOpen(LogLevel::Debug, LogLabel::System)) return;
    std::string line;
    for (const auto& item : list) line += fmt::format(" {}", item);
    LogHelp::LogDebug(LogLabel::System, "List.Dump: {}", line);
}

// Swaps each of the first `length` items with one from anywhere in the list.
void Shuffle(Random& random, auto& list, size_t length = size_t(-1)) {
    for (size_t i = 0; i < std::min(length, list.size()); i++) {
        std::swap(list[i], list[size_t(random.Below(int(list.size())))]);
    }
}

// Not called by the game
const auto& RandomOne(Random& random, const auto& list) {  // the list must not be empty
    return list[size_t(random.Below(int(list.size())))];
}

}  // namespace ListEx

namespace ListExtension {

template <class T>
T Pop(std::vector<T>& list) {  // T{} when it is empty
    if (list.empty()) return T{};
    T last = std::move(list.back());
    list.pop_back();
    return last;
}

}  // namespace ListExtension

namespace ArrayHelper {

template <class T>
void RemoveAt(std::vector<T>& array, size_t index) {  // the last element fills the gap
    if (index + 1 < array.size()) array[index] = std::move(array.back());
    if (!array.empty()) array.pop_back();
}

}  // namespace ArrayHelper
