// The user properties last sent to analytics, so that unchanged ones aren't sent again.
#pragma once
#include "core/keyed_archiver.h"
#include "core/vl_language.h"
#include "foundation/analytics/ab_test_data.h"

struct TAData {
    bool EventIsAppLaunched = false;   // not stored
    double EventLastAppStartTime = 0;  // not stored; Unix seconds
    bool IsFirstLaunched = true;
    VLLanguageType GameLanguage{};
    int UnlockLevel = 0;
    int Coins = 0;
    double LastGameTime = 0;  // Unix seconds
    bool IsVideoCompleted = false;
    ::ABTestTag ABTestTag{};
    ::ABTestLevel ABTestLevel{};

    void EncodeWithCoder(VLEncoder& coder) const;
    void InitWithCoder(const VLDecoder& coder);
    static bool IsToday(double timestamp);
};
