#include "ui/widgets/top_bar.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "core/event_bus.h"
#include "core/vl_string.h"
#include "engine/scene/registered.h"
#include "foundation/saves/runtime_data.h"
#include "inventory/prop_module.h"
#include "ui/neighbours.h"

namespace {

const Registered<TopBar> TopBarClass("TopBar");

constexpr size_t LongNumber = 7;

}  // namespace

void TopBar::OnStart() {
    // Until it is destroyed: the home's bars are inactive under a popup, and nothing else updates them afterwards.
    for (const EventDefine change : {EventDefine::PropAdd, EventDefine::PropUse}) {
        EnumEventIntParam::Register(change, {this, &TopBar::OnCountChange});
    }
    RuntimeData& runtime = Runtime();
    int* before = fields.item == PropID::Gold   ? &runtime.GameBackGold
                  : fields.item == PropID::Star ? &runtime.GameBackStar
                                                : nullptr;
    SetNum(fields.isHome && before && *before >= 0 ? std::exchange(*before, -1) : GetLandedNum());
}

void TopBar::OnCountChange(int id) {
    if (PropID(id) == fields.item) UpdateNum();
}

int TopBar::GetNum() const {
    return Inventory().GetPropNum(fields.item);
}

int TopBar::GetLandedNum() const {
    return std::max(GetNum() - _inFlight, 0);
}

void TopBar::UpdateNum() {
    SetNum(GetLandedNum());
}

void TopBar::SetNum(int num) {
    _oldNum = num;
    _sequence.Finish();
    SetNumText(std::to_string(num));
}

void TopBar::SetNumText(const std::string& text) {
    _numText->fields.size = text.size() < LongNumber ? 50 : 40;
    _numText->SetText(text);
}

void TopBar::FakeSubNum(int num) {
    const std::string shown = _numText->Words();
    int value = 0;
    const auto [end, error] = std::from_chars(shown.data(), shown.data() + shown.size(), value);
    if (error == std::errc() && end == shown.data() + shown.size()) SetNumText(std::to_string(value - num));
}

void TopBar::FakeAddNum(int num) {
    SetNumText(std::to_string(VLString::IntValue(_numText->Words()) + num));
}

void TopBar::DigitalAnimation(Action callback) {
    _sequence.Finish();
    const int from = std::exchange(_oldNum, GetLandedNum()), to = _oldNum;
    const auto show = [this, from, to](float share) {  // in doubles: a float can't hold every count
        SetNumText(std::to_string(int(std::floor(from + (double(to) - from) * share))));
    };
    _sequence = TweenValue(this, 0, 1, 1, {this, show}).Then(std::move(callback));
}

// Ends at the largest scale; the bar then shrinks back on its own.
Routine TopBar::Swell() {
    _starSequence.Kill();
    _starSequence = Scale(node, 1.2f, 0.3).Then(this, [this] { _starSequence = Scale(node, 1, 0.2); });
    const Tween swelling = _starSequence;
    co_await swelling;
}

Routine TopBar::PlayUse(int num, Ref<Node> target) {
    co_await Swell();
    co_await Neighbours::flySpentItems(fields.item, num, IconGo(), target);
}

Routine TopBar::PlayUseStar(int num, Ref<Node> target) {
    FakeSubNum(num);
    co_await PlayUse(num, target);
}
