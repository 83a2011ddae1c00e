#include "services/ads/ad_data.h"

#include <utility>

#include "core/time_util.h"
#include "foundation/saves/file_config.h"

namespace {

constexpr struct {
    const char *rate, *detectTime;
} CoderKeys[] = {{"1", "2"}, {"3", "4"}};  // of the first network, and of the second

}  // namespace

AdData AdData::Load() {
    return ReadDataFile<AdData>(FileConfigNew::AdDataFile(), FileConfigOld::AdDataFile());
}

AdUserANRRate AdData::ConvertToANRRate(float blockTime) {
    if (blockTime <= AdConstant::AdANRTimeSlow) return AdUserANRRate::Normal;
    if (blockTime < AdConstant::AdANRTimeSuspected) return AdUserANRRate::Slow;
    return blockTime < AdConstant::AdANRTimeCritical ? AdUserANRRate::Suspected : AdUserANRRate::Critical;
}

void AdData::SetRate(AdMediation network, AdUserANRRate rate) {
    Record& record = _records[network == AdMediation::IronSource];
    if (record.rate == rate && rate != AdUserANRRate::Critical) return;
    record.rate = rate;
    if (rate == AdUserANRRate::Critical) record.detectTime = VLDate::Timestamp();
    _isCoderNeed = true;
}

void AdData::Save() {
    if (std::exchange(_isCoderNeed, false)) WriteDataFile(FileConfigNew::AdDataFile(), *this);
}

void AdData::EncodeWithCoder(VLEncoder& coder) const {
    for (size_t i = 0; i < std::size(_records); i++) {
        if (_records[i].rate != AdUserANRRate::Unknow) coder.Encode(int(_records[i].rate), CoderKeys[i].rate);
        if (_records[i].detectTime != 0) coder.Encode(_records[i].detectTime, CoderKeys[i].detectTime);
    }
}

void AdData::InitWithCoder(const VLDecoder& coder) {
    for (size_t i = 0; i < std::size(_records); i++) {
        _records[i] = {AdUserANRRate(coder.Decode(CoderKeys[i].rate, 0)), coder.Decode(CoderKeys[i].detectTime, 0.)};
        // The next save then also moves a record out of the old folder.
        _isCoderNeed |= _records[i].rate != AdUserANRRate::Unknow;
    }
}
