// Saved record: the player's settings, and the times that throttle some notices (Unix seconds).
#pragma once
#include <cstdint>
#include <string>

#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

enum class VLLanguageType;

struct SettingFields {
    bool SoundFlag = true;
    bool MusicFlag = true;
    VLLanguageType Lang{};  // None until the player chooses
    int AdsAppCode = 0;     // the build the player started with; 0 if it predates this field
    std::string RewardsVesion;
    UnixTime VersionUpdateTipTime;
    UnixTime UpdateIconTipTime;
    UnixTime SignIconTipTime;
    UnixTime TurnTablePopTime;
    bool RoleFlag = true;  // the character is shown beside the board
};

class SettingData : public SavedFields<SettingFields> {
public:
    std::string GetKey() const override;

    // These dispatch their event, then save.
    void SoundOnOff(bool on);
    void MusicOnOff(bool on);
    void RoleOnOff(bool on);
    void SetLanguage(VLLanguageType language);

    VLLanguageType GetLanguage() const;  // the chosen one, else the device's; English if unsupported
    void SetAdsAppCode();                // on the first start
    bool KeepsFirstPrices() const { return AdsAppCode < 1032; }  // and the coin rewards of the time before that build

    void SetRewardsVesion(std::string version) { Store(RewardsVesion, std::move(version)); }
    void SetVersionUpdateTipTime(int64_t time) { Store(VersionUpdateTipTime, time); }
    void SetUpdateIconTipTime(int64_t time) { Store(UpdateIconTipTime, time); }
    void SetSignIconTipTime(int64_t time) { Store(SignIconTipTime, time); }
    void SetTurntablePopTime(int64_t time) { Store(TurnTablePopTime, time); }
};

SettingData& Setting();
