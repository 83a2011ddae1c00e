// Base class of the app delegate, with callbacks for the launch and for every return to the foreground.
#pragma once
#include "engine/base/object.h"
#include "engine/platform/application.h"

class VLApplication : public Object {
public:
    virtual void ApplicationDidLaunch() = 0;
    virtual void ApplicationWillEnterForeground() = 0;

protected:
    VLApplication() { OnApplicationPause().Add({this, &VLApplication::OnPause}); }

private:
    void OnPause(bool isPaused) {
        if (!isPaused) ApplicationWillEnterForeground();
    }
};
