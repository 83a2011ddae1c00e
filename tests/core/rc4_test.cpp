#include "core/rc4.h"

#include <gtest/gtest.h>

namespace {

TEST(RC4, MatchesThePublishedVectorsAndUndoesItself) {
    struct Case {
        std::string key, plain, cipher;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"Key", "Plaintext", "\xBB\xF3\x16\xE8\xD9\x40\xAF\x0A\xD3"},
             {"Wiki", "pedia", "\x10\x21\xBF\x04\x20"},
             {"Secret", "Attack at dawn", "\x45\xA0\x1F\x64\x5F\xC3\x5B\x38\x35\x52\x54\x4B\x9B\xF5"},
             {"", "as it is", "as it is"},
             {"Key", "", ""},
         }) {
        std::string bytes = c.plain;
        VLEncryptRC4::Encrypt(bytes, c.key);
        EXPECT_EQ(bytes, c.cipher);
        VLEncryptRC4::Encrypt(bytes, c.key);
        EXPECT_EQ(bytes, c.plain);
    }
}

}  // namespace
