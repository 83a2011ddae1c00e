// Passes reports of the game (foundation/analytics.h) on to the analytics service, and with them what has changed about
// the player. Silent on devices with the stored setting "TestPlayer" 1.
#pragma once
#include "core/keyed_archiver.h"
#include "core/singleton.h"
#include "foundation/analytics.h"
#include "services/analytics_service.h"

struct TAData {  // what the service was told last
    bool IsFirstLaunched = true;
    int GameLanguage = 0;
    int UnlockLevel = 0;
    int Coins = 0;
    double LastGameTime = 0;  // Unix seconds
    bool IsVideoCompleted = false;
    int ABTestTag = 0;
    int ABTestLevel = 0;

    void EncodeWithCoder(VLEncoder& coder) const;
    void InitWithCoder(const VLDecoder& coder);
    bool operator==(const TAData&) const = default;
};

class TAManager : public Singleton<TAManager>, public ReportListener {
public:
    TAManager();
    ~TAManager() override;
    void AppLaunch();                                                                     // reports of this run begin
    std::string GetDistinctId() const { return _service ? _service->DistinctId() : ""; }  // in all its reports

    void OnEvent(std::string_view name, const Value& properties) override;
    void OnUser(std::string_view property, const Value& value) override;

private:
    void OnPause(bool isAway);
    void ReportStart(bool isResume);
    void SetUser(const char* property, Value value, UserChange change = UserChange::Set);
    void Remember(const char* property, int value, int TAData::*known);
    void RememberProgress();
    void OnPay(const Value& pay);
    void SaveChanges();

    std::unique_ptr<AnalyticsService> _service;  // none: silent
    TAData _data, _saved;
    double _lastStart = 0;  // as reported, Unix seconds
};
