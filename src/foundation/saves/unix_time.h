// A time in a saved record, in Unix seconds. Loading a record resets one beyond the year 9999.
#pragma once
#include <cstdint>

#include "engine/data/value.h"

class UnixTime {
public:
    constexpr UnixTime(int64_t seconds = 0) : _seconds(seconds) {}
    constexpr operator int64_t() const { return _seconds; }
    UnixTime& operator+=(int64_t seconds) { return *this = _seconds + seconds; }
    UnixTime& operator-=(int64_t seconds) { return *this = _seconds - seconds; }

    friend bool ReadValue(const Value& from, UnixTime& to) {
        if (from.IsNumber()) to = from.Integer();
        return from.IsNumber();
    }
    // A friend, so that it isn't found for integers.
    friend Value WriteValue(const UnixTime& time) { return time._seconds; }

private:
    int64_t _seconds;
};
