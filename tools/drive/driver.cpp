#include "driver.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <csignal>
#include <cstring>
#include <fstream>
#include <iostream>
#include <map>

#include "engine/io/files.h"
#include "engine/scene/world.h"
#include "session.h"

namespace {

template <class Entry>
struct Known {
    std::string usage;
    typename Entry::Call call;
};
template <class Entry>
auto& All() {
    static std::map<std::string, Known<Entry>, std::less<>> all;
    return all;
}
template <class Entry>
const Known<Entry>& Find(const std::string& name) {
    const auto found = All<Entry>().find(name);
    if (found != All<Entry>().end()) return found->second;
    std::string known;
    for (const auto& [other, entry] : All<Entry>()) known += "\n    " + other + " " + entry.usage;
    Fail("{} is unknown. Available:{}", name, known);
}

std::vector<std::string> SplitWords(const std::string& line) {
    std::vector<std::string> words;
    for (size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t' || line[i] == '\r') {
            i++;
        } else if (line[i] == '#') {
            break;
        } else if (line[i] == '"') {
            std::string& word = words.emplace_back();
            for (i++; i < line.size() && line[i] != '"'; i++) {
                if (line[i] != '\\' || i + 1 == line.size()) {
                    word += line[i];
                } else {
                    const char escaped = line[++i];
                    word += escaped == 'n' ? '\n' : escaped == 'b' ? '\b' : escaped;
                }
            }
            if (i++ == line.size()) Fail("unterminated quote");
        } else {
            const size_t end = std::min(line.find_first_of(" \t\r", i), line.size());
            words.push_back(line.substr(i, end - i));
            i = end;
        }
    }
    for (std::string& word : words) word = FillInNumbers(std::move(word));
    return words;
}

struct Loop {
    size_t start;  // the line of its "repeat"
    int rest;
};
// Returns false if the line is an ordinary command.
bool RunLoop(const std::string& line, size_t& number, std::vector<Loop>& loops) {
    const std::vector<std::string> words = SplitWords(line);
    if (words.size() == 2 && words[0] == "repeat") {
        loops.push_back({number, std::atoi(words[1].c_str())});
    } else if (words.size() == 1 && words[0] == "end" && !loops.empty()) {
        if (--loops.back().rest > 0) {
            number = loops.back().start;
        } else {
            loops.pop_back();
        }
    } else {
        return false;
    }
    return true;
}

// An error in the log fails the script, unless the next line expects it.
void CheckLog(const std::string& nextLine) {
    if (nextLine.starts_with("expect log ")) return;
    if (const std::string error = Session::Get().TakeError(); !error.empty()) Fail("error in the log: {}", error);
}

// `reason` is repeated below the tree, which may be thousands of lines long.
void Report(const std::filesystem::path& script, const std::string& reason) {
    if (!Session::Get().IsRunning()) return;
    std::cerr << DescribeTree(*World::Scene());
    const auto folder = std::filesystem::path(ProgramFolders().assets).parent_path() / "failed";
    const std::string picture = folder / script.stem().concat(".png");
    std::filesystem::create_directories(folder);
    try {
        Session::Get().SavePicture(picture);
        std::cerr << "Screenshot: " << picture << '\n';
    } catch (const DriveFailure& failure) {
        std::cerr << failure.reason << '\n';
    }
    std::cerr << reason;
}

// Watchdog: ends the process unless called again in time. The message is formatted beforehand, since a signal
// handler can't do that safely.
void WatchForHang(const std::string& script, size_t number, const std::string& line) {
    static std::string message;
    const int seconds = std::stoi(ServiceOption("drive.patience", "300"));
    alarm(0);
    message =
        fmt::format("{}:{}: {}\n    it hangs: not finished after {} real seconds\n", script, number + 1, line, seconds);
    std::signal(SIGALRM, [](int) {
        std::ignore = write(STDERR_FILENO, message.data(), message.size());
        std::_Exit(1);
    });
    alarm(unsigned(seconds));
}

bool Play(const Application& application, const std::string& script) {
    std::ifstream file(script);
    if (!file || std::filesystem::is_directory(script)) {
        std::cerr << script << " can't be read\n";
        return false;
    }
    std::vector<std::string> lines;
    for (std::string line; std::getline(file, line);) lines.push_back(line);
    Session session(application, std::filesystem::absolute(script));
    size_t number = 0;
    try {
        std::vector<Loop> loops;
        for (; number < lines.size(); number++) {
            WatchForHang(script, number, lines[number]);
            CheckLog(lines[number]);
            if (!RunLoop(lines[number], number, loops)) RunLine(lines[number]);
        }
        if (!loops.empty()) Fail("`repeat` without `end`");
        CheckLog("");
        return true;
    } catch (const DriveFailure& failure) {
        const std::string line = number < lines.size() ? lines[number] : "";
        const std::string reason = fmt::format("{}:{}: {}\n    {}\n", script, number + 1, line, failure.reason);
        std::cerr << reason << '\n';
        Report(script, reason);
        return false;
    }
}

// Each script runs in its own process, so that no state leaks into the next.
bool PlayAside(const Application& application, const std::string& script) {
    const pid_t child = fork();
    if (child == 0) {
        const bool isWell = Play(application, script);
        std::cout.flush();
        std::_Exit(isWell ? 0 : 1);
    }
    int status = 0;
    if (child < 0 || waitpid(child, &status, 0) != child) return false;
    if (WIFSIGNALED(status)) std::cerr << script << ": the program crashed, " << strsignal(WTERMSIG(status)) << '\n';
    return status == 0;
}

int Drive(const Application& application) {
    if (ApplicationArguments().empty()) {
        std::cerr << "drive FILE... plays scripts\n";
        return 2;
    }
    bool isAllWell = true;
    for (const std::string& script : ApplicationArguments()) isAllWell &= PlayAside(application, script);
    return isAllWell ? 0 : 1;
}

const struct Shell {
    Shell() { SetApplicationShell(Drive); }
} DriverShell;

const DriveCommand expect("expect", "CONDITION", [](Arguments& arguments) {
    const std::string reason = Find<DriveCondition>(arguments.Word()).call(arguments);
    if (!reason.empty()) Fail("{}", reason);
});

const DriveCondition opposite("not", "CONDITION", [](Arguments& arguments) -> std::string {
    return Find<DriveCondition>(arguments.Word()).call(arguments).empty() ? "the condition is true" : "";
});

const DriveCommand until("until", "CONDITION [SECONDS]", [](Arguments& arguments) {
    const auto condition = Find<DriveCondition>(arguments.Word()).call;
    Arguments rest = arguments;
    std::string reason = condition(rest);
    const double limit = rest.Number(20);
    const auto ask = [&] {
        Arguments again = arguments;
        return condition(again);
    };
    if (!reason.empty()) reason = StepUntil(ask, limit);
    arguments = rest;
    if (!reason.empty()) Fail("after {} seconds {}", limit, reason);
});

}  // namespace

void RunLine(const std::string& line) {
    std::vector<std::string> words = SplitWords(line);
    if (words.empty()) return;
    const std::string name = words.front();
    words.erase(words.begin());
    Arguments arguments(std::move(words));
    Find<DriveCommand>(name).call(arguments);
    if (!arguments.IsEmpty()) Fail("unexpected argument {}", arguments.Word());
}

DriveCommand::DriveCommand(std::string_view name, std::string_view usage, Call call) {
    All<DriveCommand>()[std::string(name)] = {std::string(usage), call};
}

DriveCondition::DriveCondition(std::string_view name, std::string_view usage, Call call) {
    All<DriveCondition>()[std::string(name)] = {std::string(usage), call};
}

std::string Arguments::Word() {
    if (IsEmpty()) Fail("an argument is missing");
    return _words[_next++];
}

double Arguments::Number() {
    const std::string word = Word();
    char* end = nullptr;
    const double number = std::strtod(word.c_str(), &end);
    if (word.empty() || *end) Fail("{} is not a number", word);
    return number;
}

void RequireStarted() {
    if (!Session::Get().IsRunning()) Fail("the program hasn't been started yet: use `start`");
}

void StepFrame() {
    RequireStarted();
    Session::Get().Frame();
}

void StepSeconds(double seconds) {
    for (int frames = int(std::lround(seconds * 60)); frames > 0; frames--) StepFrame();
}

std::string StepUntil(const std::function<std::string()>& whyNot, double seconds) {
    std::string reason = whyNot();
    for (int frames = int(std::lround(seconds * 60)); frames > 0 && !reason.empty(); frames--) {
        StepFrame();
        reason = whyNot();
    }
    return reason;
}
