/*
 * Seals packets with libsodium's ChaCha20-Poly1305 and opens what the other end sealed. A sealed
 * packet is its running number, then the encrypted bytes with their tag. Both ends need the same
 * key but opposite sides, as each works out the nonce from side, way and number.
 */
#include "Seal.h"

#include <sodium.h>

#include <array>
#include <cstring>

using Nonce = std::array<unsigned char, crypto_aead_chacha20poly1305_IETF_NPUBBYTES>;

// Never the same twice under one key: who sends, on which way, the how manieth.
static Nonce NonceOf(Seal::Side side, Way way, uint64_t number) {
    // Bytes 2 and 3 stay zero; the number fills bytes 4 to 11.
    Nonce nonce{uint8_t(side), uint8_t(way)};
    std::memcpy(nonce.data() + nonce.size() - sizeof number, &number, sizeof number);
    return nonce;
}
static unsigned char* Raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }
static const unsigned char* Raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }

Seal::Seal(std::string key, Side side) : _key(std::move(key)), _side(side) {
    static_assert(KeySize == crypto_aead_chacha20poly1305_IETF_KEYBYTES);
    if (_key.size() != KeySize || sodium_init() < 0) throw std::invalid_argument("this is no key");
}

std::string Seal::Close(std::string_view packet, Way way) {
    // Begins at 1, since Open refuses whatever isn't above its initial 0.
    const uint64_t number = ++_sent[size_t(way)];
    std::string closed = Packed(number);
    const size_t head = closed.size();
    closed.resize(head + packet.size() + crypto_aead_chacha20poly1305_IETF_ABYTES);
    const Nonce nonce = NonceOf(_side, way, number);
    crypto_aead_chacha20poly1305_ietf_encrypt(Raw(closed) + head, nullptr, Raw(packet), packet.size(), nullptr, 0,
        nullptr, nonce.data(), Raw(std::string_view(_key)));
    return closed;
}

std::optional<std::string> Seal::Open(std::string_view closed, Way way) {
    uint64_t number;
    // With fewer than 8 + 16 bytes the subtraction below would wrap; exactly 24 hold an empty
    // packet.
    if (closed.size() < sizeof number + crypto_aead_chacha20poly1305_IETF_ABYTES) return {};
    std::memcpy(&number, closed.data(), sizeof number);
    closed.remove_prefix(sizeof number);
    uint64_t& seen = _seen[size_t(way)];
    // After 7, a late 5 is refused, while 9 passes although 8 is missing.
    if (number <= seen) return {};
    std::string packet(closed.size() - crypto_aead_chacha20poly1305_IETF_ABYTES, '\0');
    const Nonce nonce = NonceOf(_side == Side::Game ? Side::Rooms : Side::Game, way, number);
    const bool isFalse = crypto_aead_chacha20poly1305_ietf_decrypt(Raw(packet), nullptr, nullptr, Raw(closed),
        closed.size(), nullptr, 0, nonce.data(), Raw(std::string_view(_key)));
    if (isFalse) return {};
    // Only once the tag has matched, or a damaged number would shut out the genuine packets after
    // it.
    seen = number;
    return packet;
}
