// What the player has set, and when some notices may come again (Unix seconds).
#pragma once
#include <cstdint>
#include <string>

#include "foundation/saves/json_encrypt_data.h"

enum class VLLanguageType;

struct SettingFields {
    bool SoundFlag = true;
    bool MusicFlag = true;
    VLLanguageType Lang{};  // none until the player chooses
    int AdsAppCode = 0;     // the build with which the player began; 0: one from before it was stored
    std::string RewardsVesion;
    int64_t VersionUpdateTipTime = 0;
    int64_t UpdateIconTipTime = 0;
    int64_t SignIconTipTime = 0;
    int64_t TurnTablePopTime = 0;
    bool RoleFlag = true;  // the girl stands beside the board
};

class SettingData : public SavedFields<SettingFields> {
public:
    std::string GetKey() const override;

    // These tell everybody first, then save.
    void SoundOnOff(bool on);
    void MusicOnOff(bool on);
    void RoleOnOff(bool on);
    void SetLanguage(VLLanguageType language);

    VLLanguageType GetLanguage() const;  // the chosen one, else the device's; English when the game has it not
    void SetAdsAppCode();                // on the first start

    void SetRewardsVesion(std::string version) { Store(RewardsVesion, std::move(version)); }
    void SetVersionUpdateTipTime(int64_t time) { Store(VersionUpdateTipTime, time); }
    void SetUpdateIconTipTime(int64_t time) { Store(UpdateIconTipTime, time); }
    void SetSignIconTipTime(int64_t time) { Store(SignIconTipTime, time); }
    void SetTurntablePopTime(int64_t time) { Store(TurnTablePopTime, time); }
};
