// What a screen looks like at rest, and a player in a hurry, for tools/stress/transitions.py.
#include <algorithm>
#include <array>
#include <cmath>
#include <iostream>
#include <map>
#include <random>
#include <regex>

#include "driver.h"
#include "engine/data/value.h"
#include "engine/graphics/image.h"
#include "engine/scene/world.h"
#include "targets.h"
#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"

namespace {

// How a node looked while it was observed.
struct Appearance {
    // The lowest and the highest x, y, scale x, scale y, rotation, alpha, and alpha of its picture
    std::array<std::pair<double, double>, 7> ranges;
    int looks = 0;
    bool tappable = false;  // at any time
};
using Appearances = std::map<std::string, Appearance>;  // by path, where "#2" marks the second node of a name

void Observe(const Node& node, const std::string& path, Appearances& all) {
    const Ref<Image> image = node.Get<Image>();
    const double values[] = {node.At().x,
                             node.At().y,
                             node.Scale().x,
                             node.Scale().y,
                             node.Rotation(),
                             node.Alpha(),
                             image ? image->fields.color.alpha : 1};
    Appearance& seen = all[path];
    for (size_t i = 0; i < seen.ranges.size(); i++) {
        auto& [low, high] = seen.ranges[i];
        low = seen.looks ? std::min(low, values[i]) : values[i];
        high = seen.looks ? std::max(high, values[i]) : values[i];
    }
    seen.looks++;
    seen.tappable = seen.tappable || TargetOf(node);
    std::map<std::string, int> names;
    for (const Node* child = node.FirstChild(); child; child = child->Next()) {
        if (!child->IsOn()) continue;
        const int number = ++names[child->Name()];
        Observe(*child, path + '/' + child->Name() + (number > 1 ? fmt::format("#{}", number) : ""), all);
    }
}

std::string PageInSight() {
    const Ref<Node> pager = FindNode("MainView/ViewNode");
    if (!pager || !pager->IsActive()) return "";
    for (const Ref<Node>& page : pager->Children()) {
        if (page->IsActive() && std::abs(page->WorldPosition().x) < 0.5f) return page->Name();
    }
    return "between pages";
}

// Prints one line of JSON: where the player is, what is blocked, and how every visible node looked meanwhile.
void PrintRest(Arguments& arguments) {
    constexpr int FramesBetween = 4;
    const int looks = std::max(1, int(std::lround(arguments.Number() * 60 / FramesBetween)));
    Appearances all;
    for (int i = 0; i < looks; i++) {
        for (int frame = 0; frame < FramesBetween; frame++) StepFrame();
        Observe(*World::Scene(), "", all);
    }
    Value popups = Value::List(), blocks = Value::List(), nodes = Value::Map();
    for (const ViewInfo& info : ViewStack::Instance().Views()) popups.Add(info.ViewName);
    const Ref<BaseView> top = UIMgr::Instance ? UIMgr::Instance->GetTopView() : nullptr;
    if (top && top->IsFreeze()) blocks.Add("the popup is frozen");
    for (const std::string& block : InputBlocks()) blocks.Add(block);
    for (const auto& [path, seen] : all) {
        Value::List ranges;
        for (const auto& [low, high] : seen.ranges) ranges.push_back(Value::List{low, high});
        nodes.Append(std::string(path), Value::List{seen.looks == looks, seen.tappable, ranges});
    }
    Value rest;
    rest.Set("scene", World::SceneName());
    rest.Set("page", PageInSight());
    rest.Set("popups", popups);
    rest.Set("blocks", blocks);
    rest.Set("nodes", nodes);
    std::cout << "rest " << PrintJson(rest) << std::endl;
}

void PrintTaps(Arguments&) {
    std::cout << "taps" << std::endl;
    for (const Target& target : Targets()) std::cout << "can " << target.Line() << std::endl;
}

// Random taps, each before the last has taken effect. Each is printed after "did ", to be replayed.
void Hurry(Arguments& arguments) {
    constexpr double Pauses[] = {0, 0, 0.05, 0.1, 0.17, 0.25, 0.4, 0.7};
    std::mt19937 chance(unsigned(arguments.Number()));
    const int count = int(arguments.Number());
    const std::regex skipped(arguments.Word());
    for (int i = 0; i < count; i++) {
        const std::string pause = fmt::format("wait {}", Pauses[chance() % std::size(Pauses)]);
        RunLine(pause);
        std::vector<std::string> actions = {"key back", "tap 540 1900 # beside a popup"};
        for (const Target& target : Targets()) {
            if (!std::regex_search(target.path, skipped)) actions.push_back(target.Line());
        }
        const std::string action = actions[chance() % actions.size()];
        std::cout << "did " << pause << "\ndid " << action << std::endl;
        RunLine(action);
    }
}

// Closes the popup on top as a player would, if there is one.
void Leave(Arguments&) {
    const int before = UIMgr::ViewCount();
    const auto tap = [](std::string_view button) {
        for (const Target& target : Targets()) {
            if (target.path.find("PopCanvas") != std::string::npos && target.path.ends_with(button)) {
                return RunLine(target.Line());
            }
        }
    };
    for (const char* way : {"key back", "/Close", "tap 540 1900", "tap 540 900", "/Continue", "/GetGiftBtn"}) {
        if (UIMgr::ViewCount() < before || before == 0) return;
        if (*way == '/') {
            tap(way);
        } else {
            RunLine(way);
        }
        StepSeconds(1.5);
    }
}

const DriveCommand TransitionCommands[] = {
    {"rest", "SECONDS", PrintRest},
    {"taps", "", PrintTaps},
    {"hurry", "SEED TAPS SKIPPED", Hurry},
    {"leave", "", Leave},
};

}  // namespace
