/*
 * Turns the target and the form of a request, as they travel, into a Request with plain text. Read
 * cuts both into pieces first and decodes each piece afterwards, so an encoded "&" or "=" stays
 * part of its value.
 */
#include "Exchange.h"

#include <algorithm>

static int Digit(char character) {
    if (character >= '0' && character <= '9') return character - '0';
    if (character >= 'A' && character <= 'F') return character - 'A' + 10;
    if (character >= 'a' && character <= 'f') return character - 'a' + 10;
    return 0;
}
// "%2B" becomes 2 * 16 + 11 = 43, a plus sign. A "%" with fewer than two characters after it stays
// as it is.
static std::string Decode(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] == '%' && i + 2 < text.size()) {
            plain += char(Digit(text[i + 1]) * 16 + Digit(text[i + 2]));
            i += 2;
        } else plain += text[i] == '+' ? ' ' : text[i];
    }
    return plain;
}

Request Request::Read(std::string_view target, std::string_view form) {
    const std::string_view path = target.substr(0, target.find('?'));
    Request request{Decode(path.substr(std::min<size_t>(1, path.size()))), {}};
    // Of fields: no call has half as many, and each costs far more than the letter that begins it.
    constexpr size_t most = 100;
    while (!form.empty() && request.fields.size() < most) {
        const std::string_view pair = form.substr(0, form.find('&'));
        const size_t between = std::min(pair.find('='), pair.size());
        // A pair without "=" gets an empty value; without the min, substr would throw there.
        const std::string_view value = pair.substr(std::min(between + 1, pair.size()));
        request.fields.emplace_back(Decode(pair.substr(0, between)), Decode(value));
        form.remove_prefix(std::min(pair.size() + 1, form.size()));
    }
    return request;
}
