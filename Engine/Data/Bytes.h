#pragma once
#include <optional>
#include <string>
#include <string_view>

// What bytes are turned into to travel, and back. Whatever comes from outside has a limit; none means unreadable.
class Bytes {
public:
    static std::string ToBase64(std::string_view bytes);
    static std::optional<std::string> FromBase64(std::string_view text);

    static constexpr size_t FromPeers = 8 << 20, FromDownloads = 256 << 20;
    static std::string Compress(std::string_view bytes);                                             // zlib
    static std::optional<std::string> Expand(std::string_view compressed, size_t most = FromPeers);  // zlib only

    static std::string Md5(std::string_view bytes);  // lower-case hexadecimal
    // By which a secret is recognised by whom it may not be told to. With a key, only who has that, too, finds it.
    static std::string Hash(std::string_view secret, std::string_view key = {});
};
