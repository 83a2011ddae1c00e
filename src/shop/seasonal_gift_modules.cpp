#include "shop/seasonal_gift_modules.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<ChristmasGiftModule> Christmas;
const RegisterRecord<NewYearGiftModule> NewYear;
const RegisterRecord<ValentineGiftModule> Valentine;

}  // namespace

std::string ChristmasGiftModule::GetKey() const {
    return "christmasGiftinfo";
}
std::string NewYearGiftModule::GetKey() const {
    return "newyearGiftinfo";
}
std::string ValentineGiftModule::GetKey() const {
    return "valentineGiftinfo";
}
