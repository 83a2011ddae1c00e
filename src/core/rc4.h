// The cipher of saved files. It works in place, and an empty key leaves the bytes as they are.
#pragma once
#include <string>
#include <string_view>

namespace VLEncryptRC4 {

void Encrypt(std::string& bytes, std::string_view key);
inline void Decrypt(std::string& bytes, std::string_view key) {
    Encrypt(bytes, key);
}

}  // namespace VLEncryptRC4
