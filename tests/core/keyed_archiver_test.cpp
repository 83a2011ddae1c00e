#include "core/keyed_archiver.h"

#include <gtest/gtest.h>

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

TEST(KeyedArchiver, WritesPlainOrEncipheredFiles) {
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
    EXPECT_FALSE(VLKeyedArchiver::ArchiveObjectToFile(Visit(), plain + "/below"));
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
}

}  // namespace
