/*
 * Shows how many of one item the player has and follows the events for gaining and using items.
 * Real counts go through SetNum, which also notes that a number has been set. The Fake methods
 * change only the text, so the next UpdateNum replaces their result.
 */
#include "ui/top_bar.h"

#include <charconv>

#include "core/event_bus.h"
#include "core/vl_string.h"
#include "engine/scene/registered.h"
#include "foundation/data_manager.h"
#include "rewards/prop_module.h"

namespace {

const Registered<TopBar> TopBarClass("TopBar");

// In characters: 999999 is still shown at size 50, 1000000 at 40.
constexpr size_t LongNumber = 7;

}  // namespace

// Gains are followed only while the bar is enabled, use from OnStart to OnDestroy.
void TopBar::OnEnable() {
    EnumEventIntParam::Register(EventDefine::PropAdd, {this, &TopBar::OnPropChange});
}

void TopBar::OnStart() {
    EnumEventIntParam::Register(EventDefine::PropUse, {this, &TopBar::OnPropChange});
    RuntimeData& run = DataManager::Runtime();
    int* before = fields.item == PropID::Gold   ? &run.GameBackGold
                  : fields.item == PropID::Star ? &run.GameBackStar
                                                : nullptr;
    if (_isSet) return;  // what will fly to it isn't counted yet
    // With 120 stored and 150 owned, a home bar begins at 120 and leaves -1 behind, so the stored
    // number serves only once.
    SetNum(fields.isHome && before && *before >= 0 ? std::exchange(*before, -1) : GetNum());
}

void TopBar::OnDisable() {
    EnumEventIntParam::UnRegister(EventDefine::PropAdd, {this, &TopBar::OnPropChange});
}

void TopBar::OnDestroy() {
    EnumEventIntParam::UnRegister(EventDefine::PropUse, {this, &TopBar::OnPropChange});
}

void TopBar::OnPropChange(int id) {
    if (PropID(id) == fields.item) UpdateNum();
}

int TopBar::GetNum() const {
    return DataManager::Get<PropModule>().GetPropNum(fields.item);
}

void TopBar::UpdateNum() {
    SetNum(GetNum());
}

void TopBar::SetNum(int num) {
    _isSet = true;
    SetNumText(std::to_string(num));
}

void TopBar::SetNumText(const std::string& text) {
    _numText->fields.size = text.size() < LongNumber ? 50 : 40;
    _numText->SetText(text);
}

// The whole text has to be a number, or it stays as it is: 30 off "120" shows 90, while an empty
// text is left alone.
void TopBar::FakeSubNum(int num) {
    const std::string shown = _numText->Words();
    int value = 0;
    const auto [end, error] = std::from_chars(shown.data(), shown.data() + shown.size(), value);
    if (error == std::errc() && end == shown.data() + shown.size()) SetNumText(std::to_string(value - num));
}

void TopBar::FakeAddNum(int num) {
    SetNumText(std::to_string(VLString::IntValue(_numText->Words()) + num));
}
