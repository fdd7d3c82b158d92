#pragma once
#include "Engine/Data/Bytes.h"
#include "Engine/Text/Text.h"

// Checksums as text. They find damage and changes, and are no protection.
class HashHelper {
public:
    static std::string GetMd5Hash(const std::string& text) { return Bytes::Md5(text); }
    static bool VerifyMd5Hash(const std::string& text, const std::string& hash) {
        return Text::EqualsIgnoringCase(GetMd5Hash(text), hash);
    }
};
