/*
 * Shuffles the 256 byte values by the key, then XORs the text with bytes drawn from that table.
 * XOR undoes itself, so the same call also decrypts.
 */
#include "core/rc4.h"

#include <array>
#include <cstdint>
#include <numeric>
#include <utility>

void VLEncryptRC4::Encrypt(std::string& bytes, std::string_view key) {
    if (key.empty()) return;
    std::array<uint8_t, 256> state;
    std::iota(state.begin(), state.end(), uint8_t(0));
    // Both rely on uint8_t wrapping from 255 to 0 to stay inside the table.
    uint8_t i = 0, j = 0;
    for (size_t index = 0; index < state.size(); index++) {
        j = uint8_t(j + state[index] + uint8_t(key[index % key.size()]));
        std::swap(state[index], state[j]);
    }
    j = 0;
    for (char& byte : bytes) {
        j = uint8_t(j + state[++i]);
        std::swap(state[i], state[j]);
        byte = char(uint8_t(byte) ^ state[uint8_t(state[i] + state[j])]);
    }
}
