// In-app purchase interface of the platform's store. Products are identified by their store ids.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

enum class VLIAPErrorCode { None = 0, UserCancelled = 1, Other = 2, ConnectionFailed = 4 };

struct StoreOrder {
    std::string OrderID;
    std::string ProductID;
    int Quantity = 1;
    std::string Payload;  // as it was given to Buy
};

struct StorePrice {
    std::string Text;      // localised: "9,99 zł"
    std::string Currency;  // "PLN"
    double Amount = 0;     // 9.99
};

class PurchaseService {
public:
    using Prices = std::map<std::string, StorePrice>;  // by product
    virtual ~PurchaseService() = default;

    virtual void RequestPrices(const std::vector<std::string>& products,
                               std::function<void(std::optional<Prices>)> done) = 0;
    // `price` is the text that the game shows. If `done` receives `None`, the order is in OpenOrders.
    virtual void Buy(const std::string& product, const std::string& price, const std::string& payload,
                     std::function<void(VLIAPErrorCode)> done) = 0;
    virtual std::vector<StoreOrder> OpenOrders() const = 0;  // paid but not consumed, including earlier sessions
    virtual void Consume(const std::string& orderId) = 0;
    virtual std::vector<std::string> History() const = 0;  // every product that was ever bought
};
