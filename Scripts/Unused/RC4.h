#pragma once
#include <array>
#include <cstdint>
#include <string>

namespace SynchronizationDb {
    // A stream cipher. Each call goes on where the last one ended, so
    // whoever decodes needs an object of his own with the same key.
    class RC4 {
    public:
        static constexpr int RANGE = 256;

        explicit RC4(const std::string& key);  // not empty
        std::string Encode(const std::string& dataB, int size);
        std::string Decode(const std::string& dataB, int size) { return Encode(dataB, size); }

    private:
        uint8_t NextByte();
        std::array<uint8_t, RANGE> S;
        uint8_t x = 0, y = 0;
    };
}
