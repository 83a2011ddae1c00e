// Script commands and conditions that are independent of the game.
#include <cmath>
#include <ctime>
#include <iostream>

#include "driver.h"
#include "engine/assets/template.h"
#include "engine/base/random.h"
#include "engine/platform/input.h"
#include "engine/scene/camera.h"
#include "engine/scene/world.h"
#include "engine/ui/pointer.h"
#include "session.h"

namespace {

constexpr double Patience = 3;  // seconds that a tap waits for its node, as a person would

// --- Set-up, before or after `start`

void Start(Arguments& arguments) {
    Session::Get().Start(arguments.IsEmpty() ? "" : arguments.Word());
    StepFrame();
    StepFrame();  // starts the first scene, which loads the saved records
}

void SetClock(Arguments& arguments) {
    std::tm time{};
    int hours = 0, minutes = 0;
    const std::string when = arguments.Word(), zone = arguments.IsEmpty() ? "+00:00" : arguments.Word();
    if (std::sscanf(when.c_str(), "%d-%d-%dT%d:%d", &time.tm_year, &time.tm_mon, &time.tm_mday, &time.tm_hour,
                    &time.tm_min) != 5 ||
        std::sscanf(zone.c_str(), "%d:%d", &hours, &minutes) != 2) {
        Fail("{} {} is not a valid time", when, zone);
    }
    time.tm_year -= 1900;
    time.tm_mon--;
    SteppedClock& clock = Session::Get().Clock();
    clock.zoneSeconds = hours * 3600 + (zone[0] == '-' ? -60 : 60) * minutes;
    clock.utcMilliseconds = (int64_t(timegm(&time)) - clock.zoneSeconds) * 1000;
}

void SetSeed(Arguments& arguments) {
    SeedRandom(uint64_t(arguments.Number()));
}

void SetScreen(Arguments& arguments) {
    const int width = int(arguments.Number());
    Session::Get().SetScreen(width, int(arguments.Number()));
}

void SetOption(Arguments& arguments) {
    const std::string key = arguments.Word();
    SetServiceOption(key, arguments.Word());
}

// Shows a template by itself, without the game opening it.
void Open(Arguments& arguments) {
    const std::string key = arguments.Word();
    const Ref<Template> view = Template::Find(key);
    if (!view) Fail("there is no template {}", key);
    World::SwitchScene(key, [view](Ref<Node> root) {
        if (view->Key().starts_with("Scene/")) {
            view->Root().CopyOnto(*root);
            return;
        }
        Node::Make("MainCamera", root)->Add<Camera>()->fields.size = World::ScreenSize().height / 2;
        Node::Make("EventSystem", root)->Add<EventSystem>();
        const Ref<Node> canvas = Node::Make("UICanvas", root);
        canvas->Add<Canvas>()->matchHeight = World::ScreenSize().height == 1920;
        view->Copy(canvas);
    });
    StepFrame();
    StepFrame();
}

// Activates or deactivates a node, as the game's code would.
void Switch(Arguments& arguments) {
    const Ref<Node> node = NeedNode(arguments.Word());
    node->SetOn(arguments.Word() == "on");
    StepFrame();
}

// --- Time

void Wait(Arguments& arguments) {
    StepSeconds(arguments.Number());
}

void GoAway(Arguments& arguments) {
    Session::Get().GoAway(arguments.Number());
    StepFrame();
}

// --- Touch and keyboard input

Point PixelAt(Arguments& arguments) {  // canvas units from the top left
    const float scale = World::ScreenPixels().width / World::ScreenSize().width;
    const float x = float(arguments.Number());
    return Point{x, float(arguments.Number())} * scale;
}

void Send(InputEvent::Kind kind, Point pixel, int pointer = 0) {
    SendInput({kind, pointer, pixel, {}});
    StepFrame();
}

void TapAt(Point pixel) {
    Send(InputEvent::Press, pixel);
    StepFrame();
    Send(InputEvent::Release, pixel);
    StepFrame();
}

Point MiddleOf(const Node& node) {
    return Transform(node.ToWorld(), node.LocalBox().Middle()) / 100;
}

Ref<Node> Clickable(Ref<Node> from) {  // the node that would receive a click on `from`
    Node* node = from.Get();
    while (node && !node->Get<ClickRole>()) node = node->Parent();
    return node;
}

std::string WhyOutOfReach(const std::string& path) {
    const Ref<Node> node = FindNode(path);
    if (!node) return "there is no such node";
    if (const std::string reason = WhyHidden(*node); !reason.empty()) return reason;
    const bool isAlone = EventSystem::alone && node->IsBelow(*EventSystem::alone);
    if (!isAlone && !EventSystem::TakesTouches()) return "touches are blocked";
    const Ref<Node> wanted = Clickable(node), hit = TopmostAt(MiddleOf(*node));
    if (!wanted || (hit && hit->IsBelow(*wanted) && Clickable(hit) == wanted)) return "";
    return hit ? hit->Path() + " covers it" : "it is clipped there, or disabled";
}

void Tap(Arguments& arguments) {
    Arguments place = arguments;
    const std::string path = arguments.Word();
    if (!arguments.IsEmpty()) {
        arguments = place;
        TapAt(PixelAt(arguments));
        return;
    }
    StepFrame();  // a newly created scene hasn't started yet
    const std::string reason = StepUntil([&] { return WhyOutOfReach(path); }, Patience);
    if (!reason.empty()) Fail("{} can't be tapped: {}", path, reason);
    TapAt(ScreenFromWorld(MiddleOf(*FindNode(path))));
}

void Drag(Arguments& arguments) {
    const Point from = PixelAt(arguments), to = PixelAt(arguments);
    const int steps = std::max(1, int(std::lround(arguments.Number(0.3) * 60)));
    const std::string with = arguments.IsEmpty() ? "" : arguments.Word();
    const bool isSecond = with == "second";  // the first finger rests where the drag begins
    const int pointer = with == "right" ? RightButton : isSecond ? 1 : 0;
    if (isSecond) Send(InputEvent::Press, from);
    Send(InputEvent::Press, from, pointer);
    for (int i = 1; i <= steps; i++) Send(InputEvent::Move, from + (to - from) * (float(i) / float(steps)), pointer);
    Send(InputEvent::Release, to, pointer);
    if (isSecond) Send(InputEvent::Cancel, from);
}

void PressKey(Arguments& arguments) {
    if (const std::string name = arguments.Word(); name != "back") Fail("there is no key {}", name);
    SendInput({InputEvent::Back});
    StepFrame();
}

void Type(Arguments& arguments) {
    if (!IsTextWanted()) Fail("no text field has the focus");
    SendInput({.kind = InputEvent::Text, .text = arguments.Word()});
    StepFrame();
}

// --- Conditions

std::string WhyNotVisible(Arguments& arguments) {
    const std::string path = arguments.Word();
    const Ref<Node> node = FindNode(path);
    const std::string reason = node ? WhyHidden(*node) : "there is no such node";
    return reason.empty() ? "" : fmt::format("{} isn't visible: {}", path, reason);
}

std::string WhyNotHidden(Arguments& arguments) {
    const std::string path = arguments.Word();
    const Ref<Node> node = FindNode(path);
    return node && WhyHidden(*node).empty() ? fmt::format("{} is visible", node->Path()) : "";
}

std::string WhyNotGone(Arguments& arguments) {
    const Ref<Node> node = FindNode(arguments.Word());
    return node ? fmt::format("{} is still there", node->Path()) : "";
}

std::string WhyNotText(Arguments& arguments) {
    const std::string path = arguments.Word(), wanted = arguments.Word();
    const Ref<Node> node = FindNode(path);
    if (!node) return fmt::format("there is no {}", path);
    const std::string found = TextOf(*node);
    return found == wanted ? "" : fmt::format("{} says \"{}\"", path, found);
}

std::string WhyNotLogged(Arguments& arguments) {
    const std::string words = arguments.Word();
    return Session::Get().TakeLog(words) ? "" : fmt::format("nothing was logged with \"{}\"", words);
}

std::string WhyNotPlayed(Arguments& arguments) {
    const std::string name = arguments.Word();
    return Session::Get().TakeSound(name) ? "" : fmt::format("the sound {} wasn't played", name);
}

std::string WhyOtherMusic(Arguments& arguments) {
    const std::string &wanted = arguments.Word(), &music = Session::Get().Music();
    return music == wanted ? "" : fmt::format("the music is {}, not {}", music, wanted);
}

std::string WhyMoreMemory(Arguments& arguments) {
    const double allowed = arguments.Number();
#ifdef __SANITIZE_ADDRESS__
    return "";  // the sanitizer holds freed memory back on purpose; the other builds check this
#endif
    const int now = MemoryInMegabytes();
    static const int first = now;
    return now - first <= allowed ? "" : fmt::format("memory use is {} MB, up from {}", now, first);
}

std::string WhyNotQuit(Arguments&) {
    return IsQuitting() ? "" : "the program is still running";
}

// --- Inspection

void PrintTree(Arguments& arguments) {
    if (!arguments.IsEmpty()) {
        std::cout << DescribeTree(*NeedNode(arguments.Word()));
        return;
    }
    std::cout << DescribeTree(*World::Scene());
    if (World::Resident()->FirstChild()) std::cout << DescribeTree(*World::Resident());
}

void SaveShot(Arguments& arguments) {
    Session::Get().SavePicture(arguments.Word());
}

const DriveCommand GeneralCommands[] = {
    {"start", "[fresh | FOLDER]", Start},
    {"clock", "2026-03-01T09:00 +02:00", SetClock},
    {"seed", "NUMBER", SetSeed},
    {"screen", "WIDTH HEIGHT", SetScreen},
    {"set", "SERVICE.KEY VALUE", SetOption},
    {"open", "TEMPLATE", Open},
    {"switch", "PATH on|off", Switch},
    {"wait", "SECONDS", Wait},
    {"away", "SECONDS", GoAway},
    {"tap", "PATH | X Y", Tap},
    {"drag", "X1 Y1 X2 Y2 SECONDS [right | second]", Drag},
    {"key", "back", PressKey},
    {"type", "\"TEXT\"", Type},
    {"tree", "[PATH]", PrintTree},
    {"shot", "FILE.png", SaveShot},
};

const DriveCondition Conditions[] = {
    {"visible", "PATH", WhyNotVisible},
    {"hidden", "PATH", WhyNotHidden},
    {"gone", "PATH", WhyNotGone},
    {"text", "PATH \"TEXT\"", WhyNotText},
    {"log", "\"TEXT\"", WhyNotLogged},
    {"memory", "MB", WhyMoreMemory},
    {"quit", "", WhyNotQuit},
    {"sound", "NAME", WhyNotPlayed},
    {"music", "NAME | none", WhyOtherMusic},
};

}  // namespace
