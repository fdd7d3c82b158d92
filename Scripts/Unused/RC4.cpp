/*
 * Mixes the key into a table of 256 bytes, then XORs data with bytes drawn from that table, which
 * changes with each draw.
 */
#include "RC4.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

using SynchronizationDb::RC4;

RC4::RC4(const std::string& key) {
    if (key.empty()) throw std::invalid_argument("a cipher needs a key");
    std::iota(S.begin(), S.end(), uint8_t(0));
    uint8_t j = 0;
    for (size_t i = 0; i < S.size(); i++) {
        j = uint8_t(j + S[i] + uint8_t(key[i % key.size()]));
        std::swap(S[i], S[j]);
    }
}

uint8_t RC4::NextByte() {
    // Both indices are bytes and wrap from 255 to 0, so they stay within S.
    x++;
    y = uint8_t(y + S[x]);
    std::swap(S[x], S[y]);
    return S[uint8_t(S[x] + S[y])];
}

std::string RC4::Encode(const std::string& dataB, int size) {
    // A negative size gives an empty result, and one beyond the data takes all of it.
    std::string result = dataB.substr(0, size_t(std::max(size, 0)));
    for (char& byte : result) byte = char(uint8_t(byte) ^ NextByte());
    return result;
}
