// Fits a game made for 1080 x 1920 to other screens.
#include <algorithm>

#include "core/event_bus.h"
#include "core/platform_facts.h"
#include "engine/platform/settings.h"
#include "engine/scene/camera.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"

namespace {

constexpr float Ratio = 0.5625f;  // width by height
constexpr float HalfHeight = 960, HalfWidth = 540;
constexpr const char* OffsetKey = "playerOffset";  // the largest cut-out that this device ever had

float Aspect() {
    return float(Platform().screenWidth) / float(Platform().screenHeight);
}

// Wide screens see the board's whole height, others its whole width.
class CameraSize final : public Component {
public:
    void OnCreate() override {
        const Ref<Camera> camera = node->Get<Camera>();
        if (camera) camera->fields.size = World::SceneName() == "LevelEditor" ? WidthAdapter() : Adapter();
    }

private:
    static float WidthAdapter() { return HalfWidth / Aspect(); }
    static float Adapter() { return Aspect() > Ratio ? HalfHeight : WidthAdapter(); }
};

class CanvasAdapter final : public Component {
public:
    void OnCreate() override {
        const Ref<Canvas> canvas = node->Get<Canvas>();
        if (!canvas || Aspect() <= Ratio) return;
        canvas->matchHeight = true;
        canvas->Fit();  // starts read sizes before the first picture
    }
};

// Keeps a panel below the screen's cut-out and above the home bar.
class SafeAreaOffset final : public Component {
public:
    struct Fields {
        int offset = 35;  // so much of the cut-out the panel bears
    } fields;

    void OnEnable() override {
        EnumEvent::Register(EventDefine::SafeAreaChange, {this, &SafeAreaOffset::OnSafeAreaOffSetChange});
        const int top = Platform().safeTop, bottom = Platform().safeBottom;
        if (StoredSettings().Int(OffsetKey) < top) {
            StoredSettings().Set(OffsetKey, top);
            StoredSettings().Flush();
            EnumEvent::Dispatch(EventDefine::SafeAreaChange);
            return;
        }
        OnSafeAreaOffSetChange();
        if (bottom < 2) return;
        Insets inset = node->GetPlacement().inset;
        inset.bottom = float(bottom / 2);
        node->SetInset(inset);
    }
    void OnDisable() override {
        EnumEvent::UnRegister(EventDefine::SafeAreaChange, {this, &SafeAreaOffset::OnSafeAreaOffSetChange});
    }

private:
    void OnSafeAreaOffSetChange() {
        const int known = StoredSettings().Int(OffsetKey);
        if (known <= 0) return;
        Insets inset = node->GetPlacement().inset;
        inset.top = float(known - fields.offset);
        node->SetInset(inset);
    }
};

const Registered<CameraSize> CameraSizeClass("CameraSize");
const Registered<CanvasAdapter> CanvasAdapterClass("CanvasAdapter");
const Registered<SafeAreaOffset> SafeAreaOffsetClass("SafeAreaOffset");

}  // namespace
