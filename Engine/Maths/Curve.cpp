/*
 * Reads and prints curves and gradients as keys separated by commas, with one template for both,
 * so that printed text has the form that is read.
 */
#include "Curve.h"

#include "Engine/Describe/Type.h"

template <class T>
static void ReadKeys(std::string_view text, KeyedValue<T>& value) {
    // An empty text gives no keys. After an error the value holds the keys read so far.
    value.keys.clear();
    while (!text.empty()) {
        const size_t end = std::min(text.find(','), text.size());
        std::string_view key = text.substr(0, end);
        // Held to what is left, as the last key has no comma; a comma at the very end is accepted.
        text.remove_prefix(std::min(end + 1, text.size()));

        key.remove_prefix(std::min(key.find_first_not_of(" \n\t"), key.size()));
        const size_t gap = key.find_first_of(" \n\t");
        if (gap == key.npos)
            throw BadValue("\"" + std::string(key) + "\" is not a place and a value, such as in \"0 1, 0.5 2.5\"");
        typename KeyedValue<T>::Key read{};
        ReadText(key.substr(0, gap), read.at);
        ReadText(key.substr(gap), read.value);
        // Equal places are refused too, since At divides by the distance between neighbouring
        // keys.
        if (!value.keys.empty() && read.at <= value.keys.back().at)
            throw BadValue("the places of keys rise, but \"" + std::string(key) + "\" does not");
        value.keys.push_back(read);
    }
}

template <class T>
static std::string PrintKeys(const KeyedValue<T>& value) {
    std::string text;
    for (const auto& key : value.keys)
        text += (text.empty() ? "" : ", ") + PrintText(key.at) + " " + PrintText(key.value);
    return text;
}

void ReadText(std::string_view text, Curve& value) { ReadKeys(text, value); }
void ReadText(std::string_view text, Gradient& value) { ReadKeys(text, value); }
std::string PrintText(const Curve& value) { return PrintKeys(value); }
std::string PrintText(const Gradient& value) { return PrintKeys(value); }
