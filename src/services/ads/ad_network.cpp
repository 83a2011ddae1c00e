#include "services/ads/ad_network.h"

#include "services/ads/ad_data.h"

bool AdNetwork::BeginInit(const RateHandler& onComplete, const RateHandler& onANRRateChanged) {
    if (_state != State::NotStarted) return false;
    _state = State::Starting;
    _onInitComplete = onComplete;
    _onANRRateChanged = onANRRateChanged;
    return true;
}

void AdNetwork::OnInitCompleted(float blockTime) {
    _rate = AdData::ConvertToANRRate(blockTime);
    _state = State::Started;
    _onInitComplete(_mediation, _rate);
}

void AdNetwork::OnBlockTimeDetected(float blockTime) {
    const AdUserANRRate rate = AdData::ConvertToANRRate(blockTime);
    if (rate <= _rate) return;
    _rate = rate;
    _onANRRateChanged(_mediation, rate);
}
