/*
 * Reads a length from its written form and prints it again. The last character of the text picks
 * the kind, and PrintText puts the same character back.
 */
#include "Length.h"

#include "Engine/Describe/Type.h"

void ReadText(std::string_view text, Length& value) {
    using enum Length::Kind;
    if (text.empty()) return void(value = {});
    if (text == "fill") return void(value = Length::Fill());
    Length::Kind kind = Fixed;
    if (text.ends_with('%')) kind = Share;
    if (text.ends_with('+')) kind = AtLeast;
    if (text.ends_with('-')) kind = AtMost;
    float number;
    // The sign is cut off first, so "480-" gives the number 480, while "-5" stays whole and is
    // turned down below.
    ReadText(kind == Fixed ? text : text.substr(0, text.size() - 1), number);
    if (number < 0) throw BadValue("\"" + std::string(text) + "\" is below 0; nothing is smaller than that");
    // A share is kept as a part of one: "50%" is stored as 0.5.
    value = {kind, kind == Share ? number / 100 : number};
}

std::string PrintText(const Length& value) {
    using enum Length::Kind;
    switch (value.kind) {
        case Natural:
            return "";
        case Fixed:
            return PrintText(value.value);
        case Share:
            return PrintText(value.value * 100) + "%";
        case AtLeast:
            return PrintText(value.value) + "+";
        case AtMost:
            return PrintText(value.value) + "-";
        case Fill:
            return "fill";
    }
    return "";
}
