// Runs scripts on the whole program, headless and silent, with a fixed time step. docs/driver.md lists the commands.
// A module of the game adds its commands in a file beside this one:
//     const DriveCommand shoot("shoot", "CELL", [](Arguments& arguments) { ... });
// A failed command or expectation throws DriveFailure, which ends the run.
#pragma once
#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/value.h"
#include "engine/scene/node.h"

struct DriveFailure {
    std::string reason;
};
template <class... A>
[[noreturn]] void Fail(fmt::format_string<A...> text, A&&... values) {
    throw DriveFailure{fmt::format(text, std::forward<A>(values)...)};
}

class Arguments {  // the words after a command; quote those that contain spaces
public:
    explicit Arguments(std::vector<std::string> words) : _words(std::move(words)) {}
    bool IsEmpty() const { return _next == _words.size(); }
    std::string Word();
    double Number();
    double Number(double otherwise) { return IsEmpty() ? otherwise : Number(); }

private:
    std::vector<std::string> _words;
    size_t _next = 0;
};

struct DriveCommand {
    using Call = void (*)(Arguments& arguments);
    DriveCommand(std::string_view name, std::string_view usage, Call call);
};
// A condition for `expect` and `until`. Returns the reason why it is false, or "" if it is true.
struct DriveCondition {
    using Call = std::string (*)(Arguments& arguments);
    DriveCondition(std::string_view name, std::string_view usage, Call call);
};

void RunLine(const std::string& line);  // executes one script line
void RequireStarted();                  // fails the script before its first `start`
void StepFrame();                       // advances by 1/60 s
void StepSeconds(double seconds);
// Steps frames until `whyNot` returns "". On timeout, returns its last reason.
std::string StepUntil(const std::function<std::string()>& whyNot, double seconds);

// Replaces {last+1}, {Shop.201.Coins} and the like by their values.
std::string FillInNumbers(std::string word);
// "CompatibleData.OldMagicHat", "RoleClothesList.0"; also a number in a text such as "80,120,160". Fails without one.
Value FieldOf(const Value& value, const std::string& path);

// By full path or path suffix; "(Clone)" may be omitted. Prefers active nodes, then those in front.
Ref<Node> FindNode(std::string_view path);
Ref<Node> NeedNode(const std::string& path);  // fails if there is no such node
std::string WhyHidden(const Node& node);      // "" if it is active, on the screen and not transparent
std::string TextOf(const Node& node);         // its text, or that of its first descendant with one
std::string DescribeTree(const Node& top);
std::vector<std::string> WhatBlocks();  // every reason why a tap or the back key may be ignored now

// In a level: the size of the same-coloured group that a shot into this cell would join.
size_t SizeOfGroupAt(int cell);
