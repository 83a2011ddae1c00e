#include "services/ad_unit.h"

#include "engine/time/clocks.h"

namespace {

constexpr double LongestLoad = 120, LongestKept = 3000;  // seconds

double Now() {
    return DeviceTime().RealSeconds();
}

}  // namespace

bool AdUnit::IsReady() const {
    return _state == State::Loaded && Now() - _since <= LongestKept;
}

bool AdUnit::IsLate() const {
    return _state == State::Loading && Now() - _since > LongestLoad;
}

bool AdUnit::Load() {
    if (IsReady() || _network->loadsNothing) return false;
    if (_state == State::Loading && !IsLate()) return true;
    _state = State::Loading;
    _since = Now();
    _network->Load(_kind, _id, {this, &AdUnit::OnLoaded});
    return true;
}

void AdUnit::OnLoaded(bool isGood) {
    _state = isGood ? State::Loaded : State::Empty;
    _since = Now();
    _report(this, isGood ? AdUnitEvent::Loaded : AdUnitEvent::LoadFailed);
}

bool AdUnit::Show(bool isMute) {
    if (!IsReady()) return false;
    _state = State::Empty;
    _isRewarded = _isClosed = false;
    const AdShow show = {
        {this, &AdUnit::OnOpened}, {this, &AdUnit::OnFailed}, {this, &AdUnit::OnRewarded}, {this, &AdUnit::OnClosed}};
    _network->Show(_kind, _id, isMute, show);
    return true;
}

void AdUnit::OnRewarded() {
    _isRewarded = true;
    CompleteOnce();
}

void AdUnit::OnClosed() {
    _isClosed = true;
    CompleteOnce();
    _report(this, AdUnitEvent::Closed);
}

void AdUnit::CompleteOnce() {  // both have to come
    if (!_isRewarded || !_isClosed) return;
    _isRewarded = _isClosed = false;
    _report(this, AdUnitEvent::Completed);
}
