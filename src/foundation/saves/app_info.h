// Which version ran last, and how often the player was asked for consent.
#pragma once
#include "foundation/saves/json_encrypt_data.h"

struct AppInfoFields {
    std::string CurrentAppVersionStr;
    double LastPopupUMPDate = 0;  // Unix seconds; 0: never
    int AutoPopupUMPNum = 0;
};

// Object of EventDefine::AppVersionChange.
struct VersionParams {
    std::string OldVersion, NewVersion;
};

class AppInfo : public SavedFields<AppInfoFields> {
public:
    std::string GetKey() const override;
    bool Load() override;

    // Once in each run: remembers the running version. True when it is an update, not a patch or a first start.
    bool UpdateVersion();
    // The same, and a player who comes from an older version keeps some of its rules. Draws the player's test group
    // too.
    void MigratePlayer();

    void DidUMPConsentObtain();
    void AddAutoPopupUMPConsentTimes();
    bool ShouldAutoPopupUMPConsent() const;  // as far as this record knows; the ads decide whether it is of use

private:
    void ChangeVersion(const std::string& version);

    bool _isLoaded = false;  // not on a first start
};
