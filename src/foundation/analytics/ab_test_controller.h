// After an update, makes players who have no A/B level group eligible for one.
#pragma once
#include <any>

#include "core/singleton.h"

class ABTestController : public Singleton<ABTestController> {
public:
    void Init();  // before the app version is checked

private:
    void OnAppVersionChange(const std::any& change);
};
