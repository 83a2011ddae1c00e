#include "core/keyed_archiver.h"

#include <gtest/gtest.h>

#include <cmath>

#include "core/unused/serialization.h"
#include "support/expect_log.h"
#include "support/temp_folder.h"

namespace {

struct Visit {
    void EncodeWithCoder(VLEncoder& coder) const {
        coder.Encode(true, "seen");
        coder.Encode(count, "count");
        coder.Encode(3.0, "double");
        coder.Encode(3.0f, "float");
        coder.Encode(0.1f, "tenth");
        coder.Encode(name, "name");
        coder.Encode("", "empty");
        coder.Encode(count + 1, "count");
    }
    void InitWithCoder(const VLDecoder& coder) {
        count = coder.Decode("count", 0);
        name = coder.Decode("name", "none");
        tenth = coder.Decode("tenth", 0.f);
        empty = coder.Decode("empty", "default");
    }
    int count = 6;
    std::string name = "é🫖";
    std::string empty;
    float tenth = 0;
};

TEST(KeyedArchiver, WritesPlainOrEncryptedFiles) {
    const TempFolder folder;
    const std::string plain = folder / "visit.bin", secret = folder / "secret.bin";
    EXPECT_TRUE(VLKeyedArchiver::ArchiveObjectToFile(Visit(), plain));
    EXPECT_EQ(ReadFile(plain),
              "\xEF\xBB\xBF{\"seen\":true,\"count\":7,\"double\":3.0,\"float\":3,\"tenth\":0.1,"
              "\"name\":\"\\u00E9\\uD83E\\uDED6\"}");
    EXPECT_TRUE(VLKeyedArchiver::ArchiveObjectToFile(Visit(), secret, "key"));
    EXPECT_EQ(ReadFile(secret)->find("seen"), std::string::npos);
    for (const auto& visit : {VLKeyedArchiver::UnarchiveObjectWithFile<Visit>(plain),
                              VLKeyedArchiver::UnarchiveObjectWithFile<Visit>(secret, "key")}) {
        ASSERT_TRUE(visit);
        EXPECT_EQ(visit->count, 7);
        EXPECT_EQ(visit->name, "é🫖");
        EXPECT_EQ(visit->tenth, 0.1f);
        EXPECT_EQ(visit->empty, "default");
    }
    EXPECT_FALSE(VLKeyedArchiver::UnarchiveObjectWithFile<Visit>(secret, "other"));
    EXPECT_TRUE(Logged("secret.bin is damaged"));
    EXPECT_FALSE(VLKeyedArchiver::UnarchiveObjectWithFile<Visit>(folder / "missing"));
    EXPECT_FALSE(VLKeyedArchiver::ArchiveObjectToFile(Visit(), folder / "no folder/visit.bin"));
}

TEST(KeyedArchiver, ReadsLeniently) {
    const Value values = ParseJson(R"({"text": "12", "half": "12.5", "even": 12.5, "odd": 13.5, "long": 3000000000,
        "TRUE": "TRUE", "yes": "yes", "zero": 0, "no": false, "map": {}, "none": null})");
    const VLDecoder coder(values);
    struct Case {
        const char* key;
        int whole;
        double real;
        bool flag;
    };
    constexpr int None = -9;  // what can't be read: -9, and true
    for (const Case& c : std::initializer_list<Case>{
             {"text", 12, 12, false},
             {"half", None, 12.5, false},
             {"even", 12, 12.5, true},
             {"odd", 14, 13.5, true},
             {"long", None, 3e9, true},
             {"TRUE", None, None, true},
             {"yes", None, None, false},
             {"zero", 0, 0, false},
             {"no", None, None, false},
             {"map", None, None, true},
             {"none", None, None, true},
             {"missing", None, None, true},
         }) {
        EXPECT_EQ(coder.Decode(c.key, None), c.whole) << c.key;
        EXPECT_EQ(coder.Decode(c.key, double(None)), c.real) << c.key;
        EXPECT_EQ(coder.Decode(c.key, true), c.flag) << c.key;
    }
    EXPECT_EQ(coder.Decode("zero", "a number is no text"), "a number is no text");
    EXPECT_EQ(coder.Decode("long", int64_t(0)), 3000000000);
    EXPECT_FALSE(coder.Decode("long", false));
    const Value list = ParseJson(R"(["7"])");
    for (const auto& [index, read] : {std::pair{0, 7}, {1, None}, {-1, None}}) {
        EXPECT_EQ(Json::TryToGetValue(list, index, None), read);
    }
}

TEST(KeyedArchiver, WritesNumbersAndStringsInItsOwnFormat) {
    EXPECT_EQ(VLEncoder::ToJson(std::vector{0.00005f, 0.0001f, 1e7f, 9999999.f, NAN}),
              "[5E-05,0.0001,1E+07,9999999,null]");
    EXPECT_EQ(VLEncoder::ToJson(std::vector{1e15, 1e14, -2.5}), "[1E+15,100000000000000.0,-2.5]");
    EXPECT_EQ(VLEncoder::ToJson("\x1b\x7f\"\t/"), R"("\u001B\u007F\"\t/")");
}

enum class Tea { None, Green = 2 };
bool IsDefined(Tea tea) {
    return tea == Tea::None || tea == Tea::Green;
}

struct CupFields {
    int size = 1;
};
struct Cup : JsonCoding<CupFields> {
    std::string GetKey() const override { return "cup"; }
};

TEST(KeyedArchiver, WritesListsAndDictionariesWithoutWhatItCannotHold) {
    VLEncoder coder;
    coder.EncodeDictionaryForKey(std::map<int, int>{{1, 5}, {2, 6}}, "ints");
    coder.EncodeDictionaryForKey(std::map<Tea, Tea>{{Tea::Green, Tea::Green}}, "enum values");
    coder.EncodeArrayForKey(std::vector{Tea::Green}, "enums");
    coder.EncodeArrayForKey(std::array<std::optional<int>, 2>{1, std::nullopt}, "gaps");
    coder.EncodeObjectForKey(Cup(), "object");
    EXPECT_EQ(coder.Json(),
              R"({"ints":{"1":5,"2":6},"enum values":{},"enums":[2],"gaps":[1],"object":{"cup":"{\"size\":1}"}})");
    EXPECT_TRUE(Logged("unsupport object found in dictionary!") && Logged("unsupport object found in array!"));
    using Counts = std::map<std::string, int>;
    EXPECT_EQ(VLEncoder::ToJson(std::map<std::string, Counts>{{"", {{"", 1}, {"a", 2}}}}), R"({"":{"a":2}})");
    EXPECT_TRUE(Logged("unsupport key found in dictionary!"));
    EXPECT_EQ(PrintJson(WriteRecord(Serialization<int>{{4, 5}})), R"({"target":[4,5]})");
}

TEST(KeyedArchiver, ReadsListsAndDictionaries) {
    const Value values = ParseJson(R"({"list": ["2", 3], "map": {"2": {"cup": "{\"size\":4}"}, "3": 0, "x": 0}})");
    const VLDecoder coder(values);
    EXPECT_EQ(coder.DecodeArrayForKey<Tea>("list"), (std::vector{Tea::Green, Tea::None}));
    EXPECT_EQ(coder.DecodeArrayForKey<std::string>("list"), (std::vector<std::string>{"2", ""}));
    EXPECT_EQ(coder.DecodeArrayForKey<Tea>("map", {Tea::Green}).size(), 1u);
    EXPECT_EQ((coder.DecodeDictionaryForKey<int, Cup>("map").size()), 2u);
    const auto cups = coder.DecodeDictionaryForKey<Tea, Cup>("map");
    EXPECT_EQ(cups.size(), 1u);
    EXPECT_TRUE(Logged("missed enum value!") && Logged("convert to int key!") && Logged("convert to enum key!"));

    const TempFolder folder;
    EXPECT_TRUE(VLKeyedArchiver::ArchiveObjectToFile(cups, folder / "cups", "key"));
    EXPECT_EQ((VLKeyedArchiver::UnarchiveDictionaryWithFile<Tea, Cup>(folder / "cups", "key")->at(Tea::Green).size), 4);
    EXPECT_FALSE(VLKeyedArchiver::UnarchiveArrayWithFile<Cup>(folder / "cups", "key"));
}

}  // namespace
