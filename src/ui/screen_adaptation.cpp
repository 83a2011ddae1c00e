// Screen adaptation: fits the 1080 x 1920 design to other aspect ratios and to the safe area.
#include <algorithm>

#include "core/device.h"
#include "core/event_bus.h"
#include "core/platform_facts.h"
#include "engine/platform/settings.h"
#include "engine/scene/camera.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"

namespace {

constexpr float Ratio = 0.5625f;  // width / height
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
        canvas->Fit();  // OnStart hooks read sizes before the first frame is drawn
    }
};

// Enlarges a background on phones that are longer than it.
class CoverHeight final : public Component {
public:
    void OnCreate() override { node->SetScale(std::max(World::ScreenSize().height / node->GetSize().height, 1.0f)); }
};

// Keeps a panel below the screen's cut-out and above the home bar.
class SafeAreaOffset final : public Component {
public:
    struct Fields {
        int offset = 35;  // how much of the cut-out may overlap the panel
    } fields;

    void OnEnable() override {
        EnumEvent::Register(EventDefine::SafeAreaChange, {this, &SafeAreaOffset::OnSafeAreaOffSetChange});
        const int bottom = Platform().safeBottom;
        // GetSafeOffset stores a larger cut-out, so the old value must be read first.
        if (const int known = StoredSettings().Int(OffsetKey); Device::GetSafeOffset() > known) {
            StoredSettings().Flush();
            EnumEvent::Dispatch(EventDefine::SafeAreaChange);
            return;
        }
        OnSafeAreaOffSetChange();
        if (bottom >= 2) SetMargins(_top, float(bottom / 2));
    }
    void OnDisable() override {
        EnumEvent::UnRegister(EventDefine::SafeAreaChange, {this, &SafeAreaOffset::OnSafeAreaOffSetChange});
    }

private:
    void OnSafeAreaOffSetChange() {
        const int known = StoredSettings().Int(OffsetKey);
        if (known > 0) SetMargins(float(known - fields.offset), _bottom);
    }

    // The margins add to the template's placement. A node of fixed height moves down instead of shrinking.
    void SetMargins(float top, float bottom) {
        Placement placement = node->GetPlacement();
        if (placement.anchor.stretchY) {
            placement.inset.top += top - _top;
            placement.inset.bottom += bottom - _bottom;
        } else {
            placement.at.y -= top - _top;
        }
        node->SetPlacement(placement);
        _top = top;
        _bottom = bottom;
    }

    float _top = 0, _bottom = 0;
};

const Registered<CameraSize> CameraSizeClass("CameraSize");
const Registered<CanvasAdapter> CanvasAdapterClass("CanvasAdapter");
const Registered<CoverHeight> CoverHeightClass("CoverHeight");
const Registered<SafeAreaOffset> SafeAreaOffsetClass("SafeAreaOffset");

}  // namespace
