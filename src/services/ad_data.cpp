/*
 * Rates how long the game stood still, keeps the rate for each network in a data file, and uses it
 * to pick a network that isn't resting. Only a critical rate makes a network rest.
 */
#include "services/ad_data.h"

#include "core/time_util.h"
#include "foundation/file_config.h"
#include "foundation/fire_base_helper.h"

namespace {}  // namespace

AdUserANRRate ConvertToANRRate(float seconds) {
    using enum AdUserANRRate;
    // The limits are uneven: 0.8 is still Normal, but 2 is already Suspected and 5.1 Critical.
    return seconds <= 0.8f ? Normal : seconds < 2 ? Slow : seconds < 5.1f ? Suspected : Critical;
}

bool AdData::Record::Rests() const {
    const int64_t hours = FireBaseHelper::Instance().GetIntValue("ad_anr_cool_hours");
    // The hours are read at each call, so a new remote value also applies to rests already begun.
    // With 48, a rest lasts 172800 seconds.
    return rate == AdUserANRRate::Critical && VLDate::Timestamp() - detectTime <= double(hours) * 3600;
}

AdMediation AdData::Choose(AdMediation wanted) {
    const AdMediation other = wanted == AdMediation::Admob ? AdMediation::IronSource : AdMediation::Admob;
    return !Of(wanted).Rests() ? wanted : !Of(other).Rests() ? other : AdMediation::None;
}

void AdData::SetRate(AdMediation network, AdUserANRRate rate) {
    Record& record = Of(network);
    // A repeated critical rate goes on, to restart the rest from now.
    if (record.rate == rate && rate != AdUserANRRate::Critical) return;
    record.rate = rate;
    if (rate == AdUserANRRate::Critical) record.detectTime = VLDate::Timestamp();
    WriteDataFile(FileConfigNew::AdDataFile(), *this);
}

void AdData::EncodeWithCoder(VLEncoder& coder) const {
    const struct {
        const Record& record;
        const char *rate, *time;
    } Records[] = {{admob, "1", "2"}, {ironSource, "3", "4"}};
    // Unset values are left out; the decoder's default of 0 restores them as Unknow and no time.
    for (const auto& [record, rate, time] : Records) {
        if (record.rate != AdUserANRRate::Unknow) coder.Encode(int(record.rate), rate);
        if (record.detectTime != 0) coder.Encode(record.detectTime, time);
    }
}

void AdData::InitWithCoder(const VLDecoder& coder) {
    admob = {AdUserANRRate(coder.Decode("1", 0)), coder.Decode("2", 0.)};
    ironSource = {AdUserANRRate(coder.Decode("3", 0)), coder.Decode("4", 0.)};
}

AdData ReadAdData() {
    return ReadDataFile<AdData>(FileConfigNew::AdDataFile(), FileConfigOld::AdDataFile());
}
