// The diagnostics popup and its tools: memory log, screenshots, simulated aspect ratios, sprite masks, graphics API.
#include <fmt/ostream.h>

#include <filesystem>
#include <fstream>

#include "core/log_help.h"
#include "core/phone.h"
#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "devtools/install.h"
#include "engine/graphics/image.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/picture.h"
#include "engine/io/files.h"
#include "engine/os/os.h"
#include "engine/platform/settings.h"
#include "engine/scene/camera.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "foundation/application_helper.h"
#include "foundation/cache.h"
#include "ui/popups/base_view.h"

namespace {

class DiagnosticsView final : public BaseView {};
const Registered<DiagnosticsView> DiagnosticsViewClass("DiagnosticsView");

// --- Memory log

class MemoryLogger final : public Component {
public:
    void OnStart() override {
        const std::string folder = ApplicationHelper::PersistentDataPath();
        std::error_code error;
        std::filesystem::create_directories(folder, error);
        _writer.open(folder + "/memory_log.txt");
        fmt::print(_writer, "Time,Reserved,Allocated,Unused,HeapSize,GPU,GraphicsDriver\n");
        Run(Log());
    }

private:
    Routine Log() {
        for (;; co_await Seconds(2)) LogMemoryUsage();
    }

    void LogMemoryUsage() {
        const Os::Memory memory = Os::MemoryInUse();
        const size_t textures = Pictures::TextureBytes();
        fmt::print(_writer, "{:.2f},{},{},{},{},{},{}\n", DeviceTime().RealSeconds(), memory.resident, memory.allocated,
                   memory.unused, memory.heap, textures, textures);
        _writer.flush();
    }

    std::ofstream _writer;
};

// --- Screenshots

class CaptureScreenshotMgr final : public Component {
public:
    void CaptureScreenshot() {
        const std::string name = "Screenshot_" + GetCurTime() + ".png";
        _text->SetText("图片保存地址" + Folder() + name);
        Run(CutImage(name));
    }

private:
    static std::string Folder() { return ProgramFolders().documents + "/截屏/"; }

    static std::string GetCurTime() {
        const std::tm time = VLDate::DateLocalFromTimestamp(VLDate::Timestamp());
        return fmt::format("{}{}{}{}{}{}", time.tm_year + 1900, time.tm_mon + 1, time.tm_mday, time.tm_hour,
                           time.tm_min, time.tm_sec);
    }

    Routine CutImage(std::string name) {
        co_await FrameEnd();
        std::error_code error;
        std::filesystem::create_directories(Folder(), error);
        if (!Painter::SavePicture(Folder() + name)) co_return _text->SetText("Not saved: " + Folder() + name);
        VLAppHelper::ScanFile(ProgramFolders().documents);
    }

    Part<Text> _text{this, "Path"};
};
const Registered<CaptureScreenshotMgr> CaptureScreenshotMgrClass("CaptureScreenshotMgr");
const Operation<CaptureScreenshotMgr> Capture("CaptureScreenshot", &CaptureScreenshotMgr::CaptureScreenshot);

// --- Simulated aspect ratios

class ResolutionBg final : public Component {
public:
    void OnFrame() override {
        const Size screen = World::ScreenPixels();
        _text->SetText(fmt::format("Screen.width:{}Screen.height:{}", screen.width, screen.height));
    }

private:
    Part<Text> _text{this, "ResolutionText"};
};
const Registered<ResolutionBg> ResolutionBgClass("ResolutionBg");

class ResolutionBtn final : public Component {
public:
    struct Fields {
        float ResolutionX = 1080, ResolutionY = 1920;
    } fields;

    void OnStart() override {
        const bool isOriginal = node->Name() == "OriResolution";
        node->Get<Button>()->onClick.Add(
            {this, isOriginal ? &ResolutionBtn::SetOriResolution : &ResolutionBtn::SetResolution});
    }

private:
    void SetResolution() { Adapt({fields.ResolutionX, fields.ResolutionY}); }
    void SetOriResolution() { Adapt(World::ScreenPixels()); }

    static void Adapt(Size size) {
        constexpr float ReferenceAspect = 9 / 16.f, ReferenceWidth = 1080;
        const Size screen = World::ScreenPixels();
        const float aspect = size.width / size.height, own = screen.width / screen.height;
        if (aspect != own) LogHelp::LogDebug(LogLabel::Editor, "aspect {} defAspect", aspect > own ? '>' : '<');
        const float width = std::min(aspect / own, 1.f), height = std::min(own / aspect, 1.f);
        const float x = (1 - width) / 2, y = (1 - height) / 2;
        Camera::Main()->viewport = {x, y, width, height};
        Settings& stored = StoredSettings();
        stored.Set("RectX", double(x));
        stored.Set("RectY", double(y));
        stored.Set("RectWidth", double(width));
        stored.Set("RectHeigth", double(height));

        const bool isWide = aspect > ReferenceAspect;
        for (const Ref<Canvas>& canvas : World::Scene()->GetAllBelow<Canvas>()) canvas->matchHeight = isWide;
        LogHelp::LogDebug(LogLabel::Editor, "settingCanvasScaler.matchWidthOrHeight = {}", int(isWide));
        stored.Set("MatchWidthOrHeight", double(isWide));
        if (isWide) stored.Set("OffSetWidth", double(aspect / ReferenceAspect * ReferenceWidth));
    }
};
const Registered<ResolutionBtn> ResolutionBtnClass("ResolutionBtn");

// --- Sprite masks

class MaskInterTest final : public Component {
public:
    struct Fields {
        std::vector<std::string> ObjectPathStrsToOut, ObjectPathStrsToIn, ObjectPathStrsToNone;
    } fields;

    void MaskTurnToNone(const std::string& path) { MaskTurn(path, MaskUse::None); }
    void MaskTurnToInside(const std::string& path) { MaskTurn(path, MaskUse::Inside); }
    void MaskTurnToOutside(const std::string& path) { MaskTurn(path, MaskUse::Outside); }
    void ReplayTurnToNone() {
        for (const std::string& path : fields.ObjectPathStrsToNone) MaskTurnToNone(path);
    }
    void ReplayTurnToInside() {
        for (const std::string& path : fields.ObjectPathStrsToIn) MaskTurnToInside(path);
    }
    void ReplayTurnToOutside() {
        for (const std::string& path : fields.ObjectPathStrsToOut) MaskTurnToOutside(path);
    }

private:
    void MaskTurn(const std::string& path, MaskUse use) {
        const Ref<Node> child = node->Find(path);
        if (child && child->Get<Sprite>()) child->Get<Sprite>()->fields.mask = use;
    }
};
const Registered<MaskInterTest> MaskInterTestClass("MaskInterTest");
const Operation<MaskInterTest> MaskOperations[] = {{"MaskTurnToNone", &MaskInterTest::MaskTurnToNone},
                                                   {"MaskTurnToInside", &MaskInterTest::MaskTurnToInside},
                                                   {"MaskTurnToOutside", &MaskInterTest::MaskTurnToOutside},
                                                   {"ReplayTurnToNone", &MaskInterTest::ReplayTurnToNone},
                                                   {"ReplayTurnToInside", &MaskInterTest::ReplayTurnToInside},
                                                   {"ReplayTurnToOutside", &MaskInterTest::ReplayTurnToOutside}};

// --- Graphics API and time server

class TestServerTime final : public Component {
public:
    void OnStart() override {
        _text->SetText(fmt::format("{} {}", Painter::InterfaceName(), Painter::HasTextureArrays() ? "Yes" : "No"));
    }
    void OnEnable() override {
        VLDateOnline::AddSuccessListener({this, &TestServerTime::OnDataLoadCompleted});
        VLDateOnline::AddFailureListener({this, &TestServerTime::OnDataLoadFailed});
    }
    void OnDisable() override {
        VLDateOnline::RemoveSuccessListener({this, &TestServerTime::OnDataLoadCompleted});
        VLDateOnline::RemoveFailureListener({this, &TestServerTime::OnDataLoadFailed});
    }

private:
    // Only for setting breakpoints; the label doesn't show the server time.
    void OnDataLoadCompleted(double) {}
    void OnDataLoadFailed() {}

    Part<Text> _text{this, ""};
};
const Registered<TestServerTime> TestServerTimeClass("TestServerTime");

}  // namespace

void StartMemoryLog() {
    if (Cache.IsWithTools) Node::Make("MemoryLogger", World::Resident())->Add<MemoryLogger>();
}
