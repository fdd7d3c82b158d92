/*
 * Turns the text of XML attributes into numbers, vectors, colors and lights. The public functions
 * fetch an attribute and pass its text to ReadNumbers or ReadColor, which throw BadValue when it
 * doesn't fit. A missing attribute mostly counts as empty text and gives an empty or default
 * result, but ShiningOf insists on a color.
 */
#include "Elements.h"

#include <charconv>

#include "Engine/Describe/Type.h"

namespace {
    std::string Wrong(const pugi::xml_attribute& attribute, const char* wanted) {
        return std::string(attribute.name()) + "=\"" + attribute.value() + "\" should be " + wanted;
    }

    std::vector<float> ReadNumbers(const pugi::xml_attribute& attribute, std::string_view text) {
        std::vector<float> numbers;
        for (size_t at = 0; (at = text.find_first_not_of(" \t\r\n", at)) != text.npos;) {
            float number;
            // Reading stops at the first character that isn't part of the number, so what follows
            // has to be a blank or the end: 1,5 is refused rather than read as 1.
            const auto [end, mistake] = std::from_chars(text.data() + at, text.data() + text.size(), number);
            if (mistake != std::errc() || (end < text.data() + text.size() && !std::isspace((unsigned char)*end)))
                throw BadValue(Wrong(attribute, "numbers parted by blanks, such as 1 0.5 -2"));
            numbers.push_back(number);
            at = size_t(end - text.data());
        }
        return numbers;
    }

    Vector3 ReadColor(std::string_view text) {
        unsigned color = 0;
        // The end is compared, too, since #12345g would otherwise pass with five digits.
        const bool isColor = text.size() == 7 && text[0] == '#' &&
            std::from_chars(text.data() + 1, text.data() + 7, color, 16).ptr == text.data() + 7;
        if (!isColor) throw BadValue("\"" + std::string(text) + "\" should be a color such as #e2762f");
        return Vector3{float(color >> 16), float(color >> 8 & 255), float(color & 255)} / 255;
    }
}

std::vector<float> Numbers(const pugi::xml_node& element, const char* name) {
    const pugi::xml_attribute attribute = element.attribute(name);
    return ReadNumbers(attribute, attribute.value());
}

Vector3 Triple(const pugi::xml_node& element, const char* name) {
    const std::vector<float> numbers = Numbers(element, name);
    if (numbers.empty()) return {};
    if (numbers.size() != 3) throw BadValue(Wrong(element.attribute(name), "three numbers, such as 1 0.5 -2"));
    return {numbers[0], numbers[1], numbers[2]};
}

// Blank text counts as left out and gives `otherwise`; two numbers are refused.
float Number(const pugi::xml_node& element, const char* name, float otherwise) {
    const std::vector<float> numbers = Numbers(element, name);
    if (numbers.empty()) return otherwise;
    if (numbers.size() != 1) throw BadValue(Wrong(element.attribute(name), "one number"));
    return numbers[0];
}

bool IsTrue(const pugi::xml_node& element, const char* name) {
    // Any other text, such as 1 or True, counts as false without a complaint.
    return element.attribute(name).value() == std::string_view("true");
}

std::optional<Vector3> Tint(const pugi::xml_node& element, const char* name) {
    const pugi::xml_attribute attribute = element.attribute(name);
    if (!attribute) return {};
    return ReadColor(attribute.value());
}

std::vector<Vector3> Tints(std::string_view text) {
    std::vector<Vector3> tints;
    // Takes 7 characters and moves on by 8, over a single blank. A second blank would stand where
    // the next # belongs and be refused. The last color has no blank after it, hence the minimum.
    for (; !text.empty(); text.remove_prefix(std::min<size_t>(8, text.size())))
        tints.push_back(ReadColor(text.substr(0, 7)));
    return tints;
}

Shining ShiningOf(const pugi::xml_node& element, const char* name) {
    const pugi::xml_attribute attribute = element.attribute(name);
    const std::string_view text = attribute.value();
    Shining shining{ReadColor(text.substr(0, 7))};
    // Reads on behind the color; with nothing there, the strength stays 1.
    const std::vector<float> strength = ReadNumbers(attribute, text.substr(std::min<size_t>(7, text.size())));
    if (!strength.empty()) shining.strength = strength[0];
    return shining;
}
