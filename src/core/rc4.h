// RC4, the cipher of save files. Works in place; an empty key leaves the bytes unchanged.
#pragma once
#include <string>
#include <string_view>

namespace VLEncryptRC4 {

void Encrypt(std::string& bytes, std::string_view key);
inline void Decrypt(std::string& bytes, std::string_view key) {
    Encrypt(bytes, key);
}

}  // namespace VLEncryptRC4
