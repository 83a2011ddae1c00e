// Interface of the asset loaders of the home and level scenes.
#pragma once
#include "engine/scene/routine.h"

class ILoader {
public:
    virtual ~ILoader() = default;
    virtual const char* SceneName() const = 0;
    virtual Routine StartUp() = 0;
    virtual void Release() = 0;
};
