/*
 * Turns keys such as "Emotion12" into the plain numbers that the shared list holds, and back; what
 * can't be read as a number gives -1.
 */
#include "UserEmotions.h"

#include "Engine/Text/Text.h"

template class OwnedItems<UserEmotions, int16_t>;

int UserEmotions::GetIdByUglyName(const std::string& uglyId) {
    try {
        return Value(Text::Replace(Text::Replace(uglyId, "Emotion", ""), "emotion", "")).As<int16_t>();
    } catch (const BadValue&) {
        return -1;
    }
}
std::vector<std::string> UserEmotions::GetUglyArray() {
    std::vector<std::string> keys;
    for (const int16_t id : Owned()) keys.push_back("Emotion" + std::to_string(id));
    return keys;
}
