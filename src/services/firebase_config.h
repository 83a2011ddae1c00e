// The ad code's access to app analytics and the remote config.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <variant>

#include "core/singleton.h"
#include "core/vl_version.h"
#include "foundation/remote_config/remote_config_service.h"
#include "services/ads/ad_types.h"
#include "services/sdk/app_analytics.h"

// Started by the first paid impression.
class FirebaseManager : public Singleton<FirebaseManager> {
public:
    void Init();  // once per session; then updates FirebaseConfig
    bool IsInitialized() const { return _analytics != nullptr; }
    AppAnalytics& Analytics() const { return *_analytics; }  // only valid once initialized

private:
    void CheckDependencies();
    void OnChecked(std::string status);

    bool _isInited = false;
    std::unique_ptr<AppAnalytics> _analytics;
};

class FirebaseConfig : public Singleton<FirebaseConfig> {
public:
    void UpdateConfig();
    bool IsUpdated() const { return _isUpdated; }

    // No built-in defaults here: empty, false or 0 until FirebaseManager is initialized.
    std::string GetStringForKey(std::string_view key);
    int64_t GetLongForKey(std::string_view key);

    std::optional<VLVersion> GetLatestVersion();

    // These read through FireBaseHelper.
    static AdMediation GetAdMediation();
    static AdMediationFill GetAdMediationFill();
    static int64_t GetAdANRUserCoolTimeHours();
    static bool IsAdConsentDisabled();
    static bool IsAdAutoCacheDisabled();

    // Not called by the game
    bool GetBoolForKey(std::string_view key);
    double GetDoubleForKey(std::string_view key);
    bool IsNewVersionAvailable(bool onlyMajorVersion);  // true: a higher patch number is not enough
    bool IsUpdatedAdMediationConfig();

private:
    template <class T, class Convert>
    T GetForKey(std::string_view key, Convert convert);
    void FetchCompleted();
    void UpdateConfigCompleted();

    bool _isUpdated = false;
    std::map<std::string, std::variant<std::string, bool, int64_t, double>, std::less<>> _cache;
};
