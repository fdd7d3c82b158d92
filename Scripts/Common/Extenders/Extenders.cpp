/*
 * Helpers that return a changed copy of a vector or text, compare dates with the server time in
 * GetServerDateTime::dtm, and blend one texture onto another. CleanName builds on CleanBBCode, and
 * AddAxisValue on ChangeAxis.
 */
#include "Extenders.h"

#include <algorithm>

#include "ChatText.h"
#include "GetServerDateTime.h"

Vector3 VectorExtender::ChangeAxis(Vector3 me, AxisName axis, float newValue) {
    if (axis == AxisName::x) me.x = newValue;
    if (axis == AxisName::y) me.y = newValue;
    if (axis == AxisName::z) me.z = newValue;
    return me;
}
Vector3 VectorExtender::AddAxisValue(Vector3 me, AxisName axis, float addValue) {
    return me + ChangeAxis({}, axis, addValue);
}

std::string StringExtender::CleanBBCode(std::string_view me) {
    std::string clean;
    while (!me.empty()) {
        // A '[' with no ']' after it is plain text, and so is "[]", where end is 1: "[b]Ann[]"
        // becomes "Ann[]".
        const size_t end = me[0] == '[' ? me.find(']') : me.npos;
        if (end != me.npos && end > 1) {
            me.remove_prefix(end + 1);
        } else {
            clean += me[0];
            me.remove_prefix(1);
        }
    }
    return clean;
}

std::string StringExtender::CleanName(std::string_view name) {
    constexpr size_t longest = 3;  // digits; a color has more
    const size_t bracket = name.ends_with(']') ? name.rfind('[') : name.npos;
    // For "Ann[12]" bracket is 3 and the size 7, so two characters are cut out from index 4. Four
    // digits, as in "[1234]", no longer count as a number.
    const std::string_view number = bracket == name.npos ? "" : name.substr(bracket + 1, name.size() - bracket - 2);
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    const bool isNumber = !number.empty() && number.size() <= longest && std::ranges::all_of(number, isDigit);
    if (!isNumber) return ChatText::Tidy(CleanBBCode(name));
    // Only the part before the bracket is cleaned, since CleanBBCode would drop "[12]" as a tag.
    return ChatText::Tidy(CleanBBCode(name.substr(0, bracket)) + std::string(name.substr(bracket)));
}

bool DateTimeExtension::IsThisPast(const DateTime& dateTime) { return dateTime < GetServerDateTime::dtm; }
bool DateTimeExtension::IsToday(const DateTime& dateTime) { return dateTime.IsSameDay(GetServerDateTime::dtm); }

Texture TextureExtender::CombineWithTexture(Texture target, const Texture& overlayTexture) {
    const int width = std::min(target.Width(), overlayTexture.Width());
    const int height = std::min(target.Height(), overlayTexture.Height());
    for (int x = 0; x < width; x++)
        for (int y = 0; y < height; y++) {
            // Shifts the overlay to the target's last rows: with heights 100 and 40 it covers rows
            // 60 to 99.
            const int row = target.Height() - height + y;
            const Color over = overlayTexture.Pixel(x, y), under = target.Pixel(x, row);
            target.SetPixel(x, row, Color::Lerp(under, over, over.a));
        }
    target.Apply();
    return target;
}
