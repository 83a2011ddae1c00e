// Saved record: the app version that ran last, and how often the ad consent form was shown.
#pragma once
#include "foundation/saves/json_encrypt_data.h"

struct AppInfoFields {
    std::string CurrentAppVersionStr;
    double LastPopupUMPDate = 0;  // Unix seconds; 0: never
    int AutoPopupUMPNum = 0;
};

// Payload of EventDefine::AppVersionChange.
struct VersionParams {
    std::string OldVersion, NewVersion;
};

class AppInfo : public SavedFields<AppInfoFields> {
public:
    std::string GetKey() const override;
    bool Load() override;

    // Stores the running version; call once per session. True after an update, but not after a patch or a first launch.
    bool UpdateVersion();
    // Calls UpdateVersion, sets the compatibility flags of a player from an older version, and assigns the A/B test
    // tag.
    void MigratePlayer();

    void DidUMPConsentObtain();
    void AddAutoPopupUMPConsentTimes();
    bool ShouldAutoPopupUMPConsent() const;  // checks only count and time; the ad code decides if consent is needed

private:
    void ChangeVersion(const std::string& version);

    bool _isLoaded = false;  // false on a first launch
};

AppInfo& AppRecord();
