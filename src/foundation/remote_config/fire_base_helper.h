// Remote configuration. Returns built-in defaults until this session's fetch has been activated.
//     FireBaseHelper::Instance().GetIntValue(RemoteVideoAdsKey::FreeLives)
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "core/singleton.h"
#include "foundation/remote_config/remote_config_service.h"
#include "foundation/remote_config/remote_keys.h"

class FireBaseHelper : public Singleton<FireBaseHelper> {
public:
    void Init();  // checks the service, fetches and activates; a failure is not retried
    bool IsActivated() const { return _isActivated; }

    // An unknown key, or a value of another type, reads as 0, false, "" or an empty list.
    int64_t GetIntValue(std::string_view key) const;
    bool GetBooleanValue(std::string_view key) const;
    std::string GetStringValue(std::string_view key) const;
    std::vector<int> GetArrayValue(std::string_view key) const;  // parses "41,145,251"

    static const Value& DefaultConf();
    static int64_t GetDefaultInt(std::string_view key);
    static bool GetDefaultBoolean(std::string_view key);
    static std::string GetDefaultString(std::string_view key);

    // Parse the service's strings. Null if the string isn't of that type; an empty string is 0 or false.
    static std::optional<int64_t> ToInt(std::string_view text);
    static std::optional<bool> ToBoolean(std::string_view text);

    RemoteConfigService& Service() const;
    void OnActivated();  // the service has new values

private:
    template <class T>
    using Values = std::map<std::string, T, std::less<>>;

    void InitializeFirebase(std::string status);
    void FetchDataAsync();
    void FetchComplete();
    void ClearCache();

    mutable std::unique_ptr<RemoteConfigService> _service;
    mutable Values<int64_t> _ints;
    mutable Values<bool> _booleans;
    mutable Values<std::string> _strings;
    mutable Values<std::vector<int>> _arrays;
    bool _isActivated = false;
};
