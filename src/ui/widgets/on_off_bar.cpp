#include "ui/widgets/on_off_bar.h"

#include "engine/clips/tween.h"
#include "engine/scene/registered.h"

namespace {

const Registered<OnOffBar> OnOffBarClass("OnOffBar");

constexpr double PlayTime = 0.2;
constexpr float OffSize = 0.4f;  // fill of the green bar while off; it would show around the knob, so it fades too

}  // namespace

void OnOffBar::OnCreate() {
    _defaultX = _lump->At().x;
    _button->onClick.Add({this, &OnOffBar::OnOffClick});
}

void OnOffBar::SetOnOff(bool on) {
    _status = on;
    _greenBar->fields.fill.amount = on ? 1 : OffSize;
    _greenBar->SetAlpha(on);
    _lump->SetAt({on ? _defaultX : -_defaultX, _lump->At().y});
}

void OnOffBar::OnOffClick() {
    Play(_status = !_status);
    _onChange(_status);
}

void OnOffBar::Play(bool on) {
    MoveAt(_lump, {on ? _defaultX : -_defaultX, _lump->At().y}, PlayTime).Ease(Ease::OutBack);
    Fade(_greenBar, on, PlayTime);
    const Ref<Image> bar = _greenBar;
    TweenValue(bar, on ? 0.5 : 1, on ? 1 : OffSize, PlayTime, [bar](float size) {
        bar->fields.fill.amount = size;
    }).Ease(Ease::OutBack);
}
