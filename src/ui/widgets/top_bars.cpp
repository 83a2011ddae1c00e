#include "ui/widgets/top_bars.h"

#include <array>
#include <optional>

#include "core/singleton.h"
#include "engine/clips/tween.h"
#include "engine/scene/world.h"
#include "engine/ui/button.h"
#include "ui/widgets/top_bar.h"

namespace {

struct Bar {
    const char* path;
    float slide;                 // slide-in offset, in half screen widths
    std::optional<float> homeX;  // anchored x in the home scene
};
constexpr Bar Bars[] = {{"Top/TopNode/TopGold", -1, -343.f},
                        {"Top/TopNode/TopStar", 1, 343.f},
                        {"Top/TopNode/TopAttireCoin", -1, {}},
                        {"Top/TopNode/TopEnergy", -2, 0.f}};
constexpr double BarSlideTime = 0.5;

struct RestPositions : Singleton<RestPositions> {
    std::array<std::optional<float>, 4> x;  // relative to the anchor; recorded at a bar's first slide
};

Ref<Node> Find(Ref<Node> mask, BarKind bar) {
    return mask ? mask->Find(Bars[size_t(bar)].path) : nullptr;
}

float SlideOffset(BarKind bar) {
    return Bars[size_t(bar)].slide * World::ScreenSize().width / 2;
}

}  // namespace

namespace TopBars {

void Show(Ref<Node> mask, BarKind bar, bool clickable) {
    const Ref<Node> node = Find(mask, bar);
    if (!node) return;
    node->SetOn(true);
    if (bar == BarKind::Energy) {
        if (const Ref<Button> button = node->Get<Button>()) button->SetEnabled(clickable);
    } else if (const Ref<TopBar> counter = node->Get<TopBar>()) {
        counter->UpdateNum();
    }
}

void HideAll(Ref<Node> mask) {
    for (BarKind bar : {BarKind::Gold, BarKind::Star, BarKind::Attire, BarKind::Energy}) {
        if (const Ref<Node> node = Find(mask, bar)) node->SetOn(false);
    }
}

void MoveIn(Ref<Node> mask, BarKind bar) {
    const Ref<Node> node = Find(mask, bar);
    if (!node) return;
    std::optional<float>& rest = RestPositions::Instance().x[size_t(bar)];
    if (!rest) rest = node->At().x;
    node->SetAt({*rest, node->At().y});
    const float end = node->Position().x;
    node->SetX(end + SlideOffset(bar));
    MoveX(node, end, BarSlideTime).Ease(Ease::InOutBack);
}

void MoveOut(Ref<Node> mask, BarKind bar) {
    const Ref<Node> node = Find(mask, bar);
    if (node) MoveX(node, node->Position().x + SlideOffset(bar), BarSlideTime).Ease(Ease::InOutBack);
}

void ResetAll(Ref<Node> mask) {
    for (BarKind bar : {BarKind::Gold, BarKind::Star, BarKind::Energy}) {
        if (const Ref<Node> node = Find(mask, bar)) node->SetAt({*Bars[size_t(bar)].homeX, node->At().y});
    }
}

}  // namespace TopBars
