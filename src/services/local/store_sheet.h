// The purchase confirmation dialog of the local store stand-in.
#pragma once
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "services/sdk/purchase_service.h"
#include "services/service_page.h"

using StoreDecision = Delegate<void(VLIAPErrorCode)>;

// Open the page, then call Ask once: it adds click handlers each time. An answer closes the sheet
// before it is reported.
class StoreSheet final : public ServicePage {
public:
    void Ask(const std::string& price, StoreDecision decided);
    bool OnEscapeClick() override;

private:
    void Decide(VLIAPErrorCode answer);

    Part<Text> _text{this, "Sheet/Text"};
    Part<Button> _yes{this, "Sheet/Yes"}, _no{this, "Sheet/No"};
    // Set by Ask and used up by the first answer.
    StoreDecision _decided;
};
