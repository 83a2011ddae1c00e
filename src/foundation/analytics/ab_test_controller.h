// A/B test of the levels: after an app update, marks a player outside the test as waiting for a group.
#pragma once
#include <any>

#include "core/singleton.h"

class ABTestController : public Singleton<ABTestController> {
public:
    void Init();  // before the app version is checked

private:
    void OnAppVersionChange(const std::any& change);
};
