// Local stand-in for the in-app purchase store. Asks on a StoreSheet and calls back after a delay. No money is charged.
#include <fmt/core.h>

#include <algorithm>
#include <sstream>

#include "core/time_util.h"
#include "core/vl_string.h"
#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/io/files.h"
#include "engine/platform/application.h"
#include "services/local/local_sdks.h"
#include "services/local/store_sheet.h"
#include "services/sdk/purchase_service.h"

namespace {

// What a store's server would know.
struct StoreAccount {
    // Last number used in an order id. Consume leaves it alone, so it goes on counting when orders
    // are gone.
    int Orders = 0;
    std::vector<StoreOrder> Open;
    std::vector<std::string> Bought;
};

class LocalStore final : public PurchaseService, public Object {
public:
    LocalStore() {
        if (const auto text = ReadFile(File())) ReadRecord(ParseJson(*text, nullptr), _account);
    }

    void RequestPrices(const std::vector<std::string>& products,
                       std::function<void(std::optional<Prices>)> done) override {
        const std::string option = ServiceOption("store.prices", "");
        // Without a value the request has failed; an empty map means that the store answered but
        // gave no prices.
        std::optional<Prices> prices;
        if (option != "failed") prices.emplace();
        if (prices && !option.empty()) {
            // "9,99 zł = PLN 9.99" gives the text "9,99 zł", the currency "PLN" and the amount
            // 9.99. Without " = " the whole option is the text, the currency stays empty and the
            // amount 0.
            const size_t end = option.find(" = ");
            StorePrice price = {option.substr(0, end)};
            if (end != std::string::npos) std::istringstream(option.substr(end + 3)) >> price.Currency >> price.Amount;
            for (const std::string& product : products) (*prices)[product] = price;
        }
        VLThread::RunOnMainThread([done, prices] { done(prices); }, AnswerTime());
    }

    void Buy(const std::string& product, const std::string& price, const std::string& payload,
             std::function<void(VLIAPErrorCode)> done) override {
        // Both the scripted outcome and the sheet end here. The order is stored before `done` is
        // scheduled, so it is in OpenOrders when `done` receives None. If it can't be stored, the
        // buyer gets Other instead. Everything is captured by value, because the sheet answers
        // after Buy has returned.
        const StoreDecision decided{this, [=, this](VLIAPErrorCode answer) {
                                        if (answer == VLIAPErrorCode::None && !Pay(product, payload)) {
                                            answer = VLIAPErrorCode::Other;
                                        }
                                        VLThread::RunOnMainThread([done, answer] { done(answer); }, AnswerTime());
                                    }};
        if (ServiceOption("store.purchase", "") == "approved-later") {
            // Twice the delay puts the payment after the failure: by default `done` gets Other at
            // 0.7 seconds and the order appears at 1.4. Nothing announces it; it has to be found
            // in OpenOrders.
            VLThread::RunOnMainThread({this, [=, this] { Pay(product, payload); }}, 2 * AnswerTime());
        }
        if (const auto outcome = ScriptedOutcome()) return decided(*outcome);
        const Ref<Node> sheet = ServicePage::Open("View/StoreSheet");
        if (!sheet) return decided(VLIAPErrorCode::Other);
        sheet->Get<StoreSheet>()->Ask(price, decided);
    }

    std::vector<StoreOrder> OpenOrders() const override { return _account.Open; }
    std::vector<std::string> History() const override { return _account.Bought; }

    void Consume(const std::string& orderId) override {
        // Works on a copy, so the order stays open if the file can't be written. An unknown id
        // removes nothing.
        StoreAccount account = _account;
        std::erase_if(account.Open, [&](const StoreOrder& order) { return order.OrderID == orderId; });
        Commit(std::move(account));
    }

private:
    static float AnswerTime() { return VLString::FloatValue(ServiceOption("store.delay", "0.7")); }
    static std::string File() { return ProgramFolders().documents + "/store.json"; }

    static std::optional<VLIAPErrorCode> ScriptedOutcome() {
        constexpr std::pair<std::string_view, VLIAPErrorCode> Answers[] = {
            {"bought", VLIAPErrorCode::None},
            {"cancelled", VLIAPErrorCode::UserCancelled},
            {"offline", VLIAPErrorCode::ConnectionFailed},
            {"failed", VLIAPErrorCode::Other},
            {"approved-later", VLIAPErrorCode::Other}};
        // A driven run buys by default. Otherwise the empty option matches no name, and the
        // missing outcome makes Buy open the sheet, as does a misspelt option.
        const std::string option = ServiceOption("store.purchase", IsDriven() ? "bought" : "");
        for (const auto& [name, answer] : Answers) {
            if (name == option) return answer;
        }
        return {};
    }

    bool Pay(const std::string& product, const std::string& payload) {
        StoreAccount account = _account;
        // The counter keeps ids apart when two orders are made at the same time.
        account.Open.push_back({fmt::format("{}-{}", TimeUtil::Now(), ++account.Orders), product, 1, payload});
        // Buying a product twice opens two orders but adds one entry to the history.
        if (!std::ranges::count(account.Bought, product)) account.Bought.push_back(product);
        return Commit(std::move(account));
    }

    // Replaces the account only after the file has been written, so that memory never holds an
    // order or a removal that the file lacks. On failure the old account stays.
    bool Commit(StoreAccount account) {
        std::string error;
        if (!WriteFile(File(), PrintJson(WriteRecord(account)), &error)) {
            LogWarning("{} could not be written: {}", File(), error);
            return false;
        }
        _account = std::move(account);
        return true;
    }

    StoreAccount _account;
};

}  // namespace

std::unique_ptr<PurchaseService> MakeLocalStore() {
    return std::make_unique<LocalStore>();
}
