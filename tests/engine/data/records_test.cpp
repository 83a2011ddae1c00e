#include "engine/data/records.h"

#include <gtest/gtest.h>

namespace {

enum class Pay { Coins, Stars };
struct Price {
    int amount = 3;
    Pay pay = Pay::Coins;
};
struct Offer {
    std::string name = "none";
    double factor = 1.5;
    int64_t ends = 0;
    std::vector<Price> prices;
    std::array<int, 2> pair{};
    std::optional<bool> flag;
    OrderedMap<std::string, int> counts;
};

TEST(Records, RoundTripInFieldOrder) {
    Offer offer{"tea", 0.5, 5'000'000'000, {{7, Pay::Stars}}, {1, 2}, true, {{"b", 1}, {"a", 2}}};
    const std::string text = PrintJson(WriteRecord(offer));
    EXPECT_EQ(text, R"({"name":"tea","factor":0.5,"ends":5000000000,"prices":[{"amount":7,"pay":1}],"pair":[1,2],)"
                    R"("flag":true,"counts":{"b":1,"a":2}})");
    Offer copy;
    EXPECT_EQ(ReadRecord(ParseJson(text), copy), "");
    EXPECT_EQ(PrintJson(WriteRecord(copy)), text);
}

TEST(Records, WriteTheShortestFormOfNumbers) {
    EXPECT_EQ(PrintJson(WriteRecord(std::vector{4.99f, 0.1f, -3e20f})), "[4.99,0.1,-3e+20]");
    EXPECT_EQ(PrintJson(WriteRecord(std::vector{0.1, 2.0})), "[0.1,2.0]");
}

TEST(Records, KeepMissingFieldsAndReturnTheInvalidPath) {
    Offer offer;
    const Value value = ParseJson(R"({"factor": "much", "unknown": 1, "prices": [{"amount": 4}, {"amount": []}]})");
    EXPECT_EQ(ReadRecord(value, offer), "factor");
    EXPECT_EQ(offer.name, "none");
    EXPECT_EQ(offer.factor, 1.5);
    ASSERT_EQ(offer.prices.size(), 2u);
    EXPECT_EQ(offer.prices[0].amount, 4);
    EXPECT_EQ(offer.prices[1].amount, 3);
    EXPECT_EQ(ReadRecord(ParseJson(R"({"prices": [{}, {"pay": "x"}]})"), offer), "prices.1.pay");
    for (const char* tooLarge : {"5000000000", "5e9", "1e300"}) {
        Price price;
        ReadRecord(ParseJson(fmt::format(R"({{"amount": {0}, "pay": {0}}})", tooLarge)), price);
        EXPECT_EQ(price.amount, 3) << tooLarge;
        EXPECT_EQ(price.pay, Pay::Coins) << tooLarge;
    }
}

TEST(Records, WriteMapsWithoutTextKeysAsTwoLists) {
    OrderedMap<int, Price> prices{{7, {1, Pay::Stars}}, {3, {2, Pay::Coins}}};
    const std::string text = PrintJson(WriteRecord(prices));
    EXPECT_EQ(text, R"({"keys":[7,3],"values":[{"amount":1,"pay":1},{"amount":2,"pay":0}]})");
    struct Case {
        const char *text, *wrong, *read;  // `read`: what the map holds then, where 7 and 3 stay when it is refused
    };
    for (const Case& c : std::initializer_list<Case>{
             {R"({"keys":[],"values":[]})", "", ""},
             {R"({"keys":[5,6,8],"values":[{},{}]})", "", "5 6 "},
             {R"({"keys":[5,6],"values":[{},{"amount":"x"}]})", "values.1.amount", "5 6 "},
             {R"({"keys":[5,5],"values":[{},{}]})", ".", "7 3 "},
             {R"({"keys":["a"],"values":[{}]})", ".", "7 3 "},
             {R"({"keys":[5]})", ".", "7 3 "},
             {"[]", ".", "7 3 "},
         }) {
        OrderedMap<int, Price> copy = prices;
        EXPECT_EQ(ReadRecord(ParseJson(c.text), copy), c.wrong) << c.text;
        std::string keys;
        for (const auto& [key, price] : copy) keys += std::to_string(key) + " ";
        EXPECT_EQ(keys, c.read) << c.text;
    }
}

TEST(Json, ErrorsGiveTheLine) {
    std::string error;
    EXPECT_TRUE(ParseJson("{\n // a comment\n \"a\": 1,\n }", &error).IsNull());
    EXPECT_NE(error.find("line 4"), std::string::npos) << error;
    EXPECT_EQ(ParseJson("[1, 2.5, null]")[1].Real(), 2.5);
    EXPECT_TRUE(ParseJson("{}")["a"]["b"].IsNull());
}

}  // namespace
