// Plays scripts: the whole program without window and sound, with a clock that steps. src/README.md lists the commands.
// A room of the game adds its own in a file beside this one:
//     const DriveCommand shoot("shoot", "CELL", [](Arguments& arguments) { ... });
// What isn't as the script says throws DriveFailure, which ends the run.
#pragma once
#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"

struct DriveFailure {
    std::string reason;
};
template <class... A>
[[noreturn]] void Fail(fmt::format_string<A...> text, A&&... values) {
    throw DriveFailure{fmt::format(text, std::forward<A>(values)...)};
}

class Arguments {  // the words after a command; those with blanks stand in quotes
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
// What `expect` wants now and `until` soon. Answers why it isn't so, "" when it is.
struct DriveCondition {
    using Call = std::string (*)(Arguments& arguments);
    DriveCondition(std::string_view name, std::string_view usage, Call call);
};

void RunLine(const std::string& line);  // does what a line of a script says
void StepFrame();                       // of a sixtieth of a second
void StepSeconds(double seconds);
// Goes on until there is no reason against it any more; answers the last one after so many seconds.
std::string StepUntil(const std::function<std::string()>& whyNot, double seconds);

// By path or its last parts; "(Clone)" may be left out. Active ones first, then those in front.
Ref<Node> FindNode(std::string_view path);
Ref<Node> NeedNode(const std::string& path);  // fails where there is none
std::string WhyHidden(const Node& node);      // "" for one that is on the screen, on and not faded out
std::string TextOf(const Node& node);         // what can be read on it, or first below it
std::string DescribeTree(const Node& top);
