// Small looks into the running program: its memory, its screen, other shapes of it, the time server.
#include <fmt/ostream.h>
#include <malloc.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "devtools/install.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/picture.h"
#include "engine/platform/files.h"
#include "engine/scene/camera.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "foundation/application_helper.h"
#include "foundation/cache.h"
#include "ui/base_view.h"

namespace {

class DiagnosticsView final : public BaseView {};
const Registered<DiagnosticsView> DiagnosticsViewClass("DiagnosticsView");

// --- A table of the memory, a line every two seconds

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
        int64_t all = 0, resident = 0;
        std::ifstream("/proc/self/statm") >> all >> resident;
        const struct mallinfo2 heap = mallinfo2();
        const size_t textures = Pictures::TextureBytes();
        fmt::print(_writer, "{:.2f},{},{},{},{},{},{}\n", DeviceTime().RealSeconds(), resident * getpagesize(),
                   heap.uordblks + heap.hblkhd, heap.fordblks, heap.arena + heap.hblkhd, textures, textures);
        _writer.flush();
    }

    std::ofstream _writer;
};

// --- Pictures of the screen

class CaptureScreenshotMgr final : public Component {
public:
    void CaptureScreenshot() {
        const std::tm time = VLDate::DateLocalFromTimestamp(VLDate::Timestamp());
        const std::string folder = ProgramFolders().documents + "/截屏";
        const std::string file = fmt::format("{}/Screenshot_{}{}{}{}{}{}.png", folder, time.tm_year + 1900,
                                             time.tm_mon + 1, time.tm_mday, time.tm_hour, time.tm_min, time.tm_sec);
        std::error_code error;
        std::filesystem::create_directories(folder, error);
        _text->SetText(Painter::SavePicture(file) ? "图片保存地址" + file : "No picture: " + file);
    }

private:
    Part<Text> _text{this, "Path"};
};
const Registered<CaptureScreenshotMgr> CaptureScreenshotMgrClass("CaptureScreenshotMgr");
const Operation<CaptureScreenshotMgr> Capture("CaptureScreenshot", &CaptureScreenshotMgr::CaptureScreenshot);

// --- Other shapes of the screen, within this one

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
        float ResolutionX = 0, ResolutionY = 0;  // 0: the screen as it is
    } fields;

    void OnStart() override {
        node->Get<Button>()->onClick.Add(
            {this, [this] {
                 const Size screen = World::ScreenPixels();
                 fields.ResolutionX ? Adapt({fields.ResolutionX, fields.ResolutionY}) : Adapt(screen);
             }});
    }

private:
    static void Adapt(Size size) {
        constexpr float Usual = 9 / 16.f;
        const Size screen = World::ScreenPixels();
        const float aspect = size.width / size.height, own = screen.width / screen.height;
        const float width = std::min(aspect / own, 1.f), height = std::min(own / aspect, 1.f);
        Camera::Main()->viewport = {(1 - width) / 2, (1 - height) / 2, width, height};
        for (const Ref<Canvas>& canvas : World::Scene()->GetAllBelow<Canvas>()) canvas->matchHeight = aspect > Usual;
    }
};
const Registered<ResolutionBtn> ResolutionBtnClass("ResolutionBtn");

// --- The time server

class TestServerTime final : public Component {
public:
    void OnEnable() override {
        VLDateOnline::AddSuccessListener({this, [this](double) { Show(); }});
        VLDateOnline::AddFailureListener({this, &TestServerTime::Show});
        Show();
    }

private:
    void Show() {
        _text->SetText(VLDateOnline::IsUpdated()    ? fmt::format("Time server: {}", UtcTimeUtil::Now())
                       : VLDateOnline::IsUpdating() ? "Time server: asked"
                                                    : "Time server: no answer");
    }
    Part<Text> _text{this, ""};
};
const Registered<TestServerTime> TestServerTimeClass("TestServerTime");

}  // namespace

void StartMemoryLog() {
    if (Cache.IsWithTools) Node::Make("MemoryLogger", World::Resident())->Add<MemoryLogger>();
}
