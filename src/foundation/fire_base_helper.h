// Values that can be changed from afar, each with a built-in default.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/singleton.h"
#include "engine/data/value.h"

class FireBaseHelper : public Singleton<FireBaseHelper> {
public:
    bool IsActivated() const { return _isActivated; }  // the values of this run have come
    void Activate(Value values);                       // what they lack stays as built in

    // A key that nobody knows, or of another kind, reads as 0, false, "" or an empty list.
    int64_t GetIntValue(std::string_view key) const;
    bool GetBooleanValue(std::string_view key) const;
    std::string GetStringValue(std::string_view key) const;
    std::vector<int> GetArrayValue(std::string_view key) const;  // of a text "41,145,251"

    static const Value& DefaultConf();

private:
    const Value& Find(std::string_view key) const;

    Value _values;
    bool _isActivated = false;
};
