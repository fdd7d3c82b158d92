/*
 * Turns bytes into Base64, zlib data and hashes, and the first two back again. The C libraries
 * write into strings that are made large enough beforehand and cut to the true size afterwards.
 * Input that can't be decoded gives none instead of a partial result.
 */
#include "Bytes.h"

#include <openssl/evp.h>
#include <sodium.h>
#include <zlib.h>

static constexpr int Base64 = sodium_base64_VARIANT_ORIGINAL;

std::string Bytes::ToBase64(std::string_view bytes) {
    // The length counts a closing null: 3 bytes need 4 characters and 1 more, so 5, of which
    // pop_back leaves 4.
    std::string text(sodium_base64_ENCODED_LEN(bytes.size(), Base64), '\0');
    const auto* from = reinterpret_cast<const unsigned char*>(bytes.data());
    sodium_bin2base64(text.data(), text.size(), from, bytes.size(), Base64);
    text.pop_back();  // the end that C wants
    return text;
}

std::optional<std::string> Bytes::FromBase64(std::string_view text) {
    // Room for the most that the text can hold, with 3 bytes to spare for the division: 7
    // characters give 1 * 3 + 3 = 6.
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    size_t size = 0;
    auto* to = reinterpret_cast<unsigned char*>(bytes.data());
    // White space is skipped. With no end pointer given, any other stray character makes the whole
    // text fail.
    if (sodium_base642bin(to, bytes.size(), text.data(), text.size(), " \r\n\t", &size, nullptr, Base64)) return {};
    bytes.resize(size);
    return bytes;
}

std::string Bytes::Compress(std::string_view bytes) {
    // Holds the room on the way in and the bytes really used on the way out, hence the resize.
    uLongf size = compressBound(bytes.size());
    std::string compressed(size, '\0');
    const auto* from = reinterpret_cast<const Bytef*>(bytes.data());
    compress(reinterpret_cast<Bytef*>(compressed.data()), &size, from, bytes.size());
    compressed.resize(size);
    return compressed;
}

// Unpacks in parts of 64 KiB and checks the limit between them, so a small input that swells
// enormously is dropped after at most one part beyond it. With the limit of 8 MiB, no more than 8
// MiB + 64 KiB is ever gathered.
std::optional<std::string> Bytes::Expand(std::string_view compressed, size_t most) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) return {};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(compressed.data()));
    stream.avail_in = uInt(compressed.size());
    std::string bytes;
    int state = Z_OK;
    char part[1 << 16];
    while (state == Z_OK && bytes.size() <= most) {
        stream.next_out = reinterpret_cast<Bytef*>(part);
        stream.avail_out = sizeof part;
        state = inflate(&stream, Z_NO_FLUSH);
        bytes.append(part, sizeof part - stream.avail_out);
        // Input used up with room left in the part means that the stream lacks its end. A full
        // part may still have output waiting, so that goes round again.
        if (state == Z_OK && !stream.avail_in && stream.avail_out) break;  // cut off
    }
    inflateEnd(&stream);
    return state == Z_STREAM_END && bytes.size() <= most ? std::optional(std::move(bytes)) : std::nullopt;
}

std::string Bytes::Hash(std::string_view secret, std::string_view key) {
    const auto raw = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    unsigned char hash[crypto_generichash_BYTES], keyHash[crypto_generichash_BYTES];
    // The key may have any length; its hash has the right one.
    if (!key.empty()) crypto_generichash(keyHash, sizeof keyHash, raw(key), key.size(), nullptr, 0);
    const size_t keySize = key.empty() ? 0 : sizeof keyHash;
    // An empty key gives the plain hash, which anybody can compute from the secret alone.
    crypto_generichash(hash, sizeof hash, raw(secret), secret.size(), keySize ? keyHash : nullptr, keySize);
    return ToBase64({reinterpret_cast<const char*>(hash), sizeof hash});
}

std::string Bytes::Md5(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr);
    // Two digits for each byte and a closing null: 16 bytes make 33, and 32 remain.
    std::string text(size * 2 + 1, '\0');
    sodium_bin2hex(text.data(), text.size(), digest, size);
    text.pop_back();
    return text;
}
