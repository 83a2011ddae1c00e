#pragma once
#include <string>
#include <string_view>

// Enciphers the bytes in place, or deciphers them: RC4 undoes itself. An empty key leaves them as they are.
void VLEncryptRC4(std::string& bytes, std::string_view key);
