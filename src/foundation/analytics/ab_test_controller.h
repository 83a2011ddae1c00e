// Lets players from before the level groups draw one after an update.
#pragma once
#include <any>

#include "core/singleton.h"

class ABTestController : public Singleton<ABTestController> {
public:
    void Init();  // before the app version is checked

private:
    void OnAppVersionChange(const std::any& change);
};
