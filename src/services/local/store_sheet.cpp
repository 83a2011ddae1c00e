/*
 * Asks the player about a price and passes the answer to the store. Ask must run before any
 * answer, because it stores the callback that Decide calls; the back key counts as a no.
 */
#include "services/local/store_sheet.h"

#include <utility>

#include "engine/scene/registered.h"

namespace {

const Registered<StoreSheet> StoreSheetClass("StoreSheet");

}  // namespace

void StoreSheet::Ask(const std::string& price, StoreDecision decided) {
    _text->SetKey("^store_question", {price});
    _decided = std::move(decided);
    _yes->onClick.Add({this, [this] { Decide(VLIAPErrorCode::None); }});
    _no->onClick.Add({this, [this] { Decide(VLIAPErrorCode::UserCancelled); }});
}

bool StoreSheet::OnEscapeClick() {
    Decide(VLIAPErrorCode::UserCancelled);
    return true;
}

void StoreSheet::Decide(VLIAPErrorCode answer) {
    Close();
    // Empties the member before the call, so the sheet no longer holds the callback while it runs.
    std::exchange(_decided, {})(answer);
}
