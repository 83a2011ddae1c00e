// Frame costs: `stats` prints them, `expect most` sets limits on them.
#include "statistics.h"

#include <algorithm>
#include <iostream>

#include "driver.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/picture.h"
#include "session.h"

namespace {

constexpr double Megabyte = 1 << 20;

// Printing, "on" and "off" also start the statistics over, so frames with and without drawing
// counts don't mix. An unknown option fails before anything is cleared.
void PrintStatistics(Arguments& arguments) {
    Session& session = Session::Get();
    if (!arguments.IsEmpty()) {
        const std::string word = arguments.Word();
        if (word == "on" || word == "off")
            session.SetMeasuring(word == "on");
        else if (word != "reset")
            Fail("stats has no option {}", word);
    } else {
        std::cout << session.statistics.Describe() << '\n';
    }
    session.statistics = {};
}

// The limit itself is allowed: with a limit of 50 calls, 50 passes and 51 gives "calls reached
// 51".
std::string WhyMore(Arguments& arguments) {
    const std::string name = arguments.Word();
    const double limit = arguments.Number(), most = Session::Get().statistics.Most(name);
    return most <= limit ? "" : fmt::format("{} reached {:.3g}", name, most);
}

const DriveCommand stats("stats", "[on | off | reset]", PrintStatistics);
const DriveCondition most("most", "calls|fill|textures|uploads|letters|drawn LIMIT", WhyMore);

}  // namespace

void FrameStatistics::AddFrame(double milliseconds) {
    _series["work"].push_back(milliseconds);
    // Without drawing only "work" grows, so the other series may be shorter or absent.
    if (!Painter::IsDrawing()) return;
    const Painter::Statistics frame = Painter::LastFrame();
    _series["calls"].push_back(frame.calls);
    _series["fill"].push_back(frame.fill);
    _series["letters"].push_back(frame.letters);
    _series["textures"].push_back(double(Pictures::TextureBytes()) / Megabyte);
    _series["uploads"].push_back(double(frame.newTextureBytes) / Megabyte);
    std::vector<double>& drawn = _series["drawn"];  // a running total
    // If `isNew` is 1, 0 and 1, the series is 1, 1 and 2. Its highest value is thus the total,
    // which lets Most serve here as well.
    drawn.push_back((drawn.empty() ? 0 : drawn.back()) + frame.isNew);
}

double FrameStatistics::Quantile(const std::string& name, double share) const {
    if (!_series.contains(name)) Fail("{} wasn't measured: no such count, no frames, or `stats on` is missing", name);
    // Sorts a copy, because the order of frames matters in the series: the running total continues
    // from the last entry.
    std::vector<double> values = _series.at(name);
    std::ranges::sort(values);
    // Of 200 values, a share of 0.5 takes index 100 and 0.99 takes 198; a share of 1 would give
    // 200 and is held at 199, the highest. A series is created only together with its first value,
    // so size() - 1 can't wrap.
    return values[std::min(values.size() - 1, size_t(double(values.size()) * share))];
}

std::string FrameStatistics::Describe() const {
    // Has to come first, since Quantile fails on a series that doesn't exist.
    if (_series.empty()) return "no frames";
    std::string text = fmt::format(
        "{} frames, median {:.2f} ms, 99 of 100 below {:.2f} ms, the longest {:.2f} ms, {} MB",
        _series.at("work").size(), Quantile("work", 0.5), Quantile("work", 0.99), Most("work"), MemoryInMegabytes());
    // No "calls" means that no frame was drawn since the reset, so only the times are given.
    if (!_series.contains("calls")) return text;
    return text + fmt::format(
                      "; {} drawn, calls {} (most {}), fill {:.2f} (most {:.2f}), textures {:.0f} MB, "
                      "most new in a frame: {:.1f} MB, {} letters",
                      Most("drawn"), Quantile("calls", 0.5), Most("calls"), Quantile("fill", 0.5), Most("fill"),
                      Most("textures"), Most("uploads"), Most("letters"));
}
