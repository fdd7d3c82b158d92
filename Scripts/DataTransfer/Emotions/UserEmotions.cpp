/*
 * Keeps the list of owned emotion ids in step with the server. A load replaces the list whole,
 * while an addition waits until the copy is good and then sends the full list back. Text keys such
 * as Emotion12 exist only at the edges: the list itself holds the bare numbers.
 */
#include "UserEmotions.h"

#include <algorithm>

#include "Dal/DAL/Api/EmotionsAPI.h"
#include "Engine/Text/Text.h"

ServerCopy UserEmotions::_copy{&UserEmotions::LoadData};

Routine UserEmotions::LoadData() {
    const auto reply = DAL::Legacy::EmotionsAPI::GetAll();
    co_await reply->WaitUntilComplete();
    if (const auto* const emotions = _copy.Take(reply)) Instance().EmotionsList = *emotions;
}

int UserEmotions::GetIdByUglyName(const std::string& uglyId) {
    try {
        return Value(Text::Replace(Text::Replace(uglyId, "Emotion", ""), "emotion", "")).As<int16_t>();
    } catch (const BadValue&) {
        return -1;
    }
}
bool UserEmotions::IsContains(const std::string& uglyId) { return std::ranges::count(Instance().EmotionsList, GetIdByUglyName(uglyId)); }
std::vector<std::string> UserEmotions::GetUglyArray() {
    std::vector<std::string> keys;
    for (const int16_t id : Instance().EmotionsList) keys.push_back("Emotion" + std::to_string(id));
    return keys;
}

void UserEmotions::AddEmotion(const std::string& uglyId) {
    const int id = GetIdByUglyName(uglyId);
    if (id < 0) return;
    _copy.WhenLoaded([this, id] {
        // Looked up only now, not before the wait, since a repeated load may have brought this
        // very id.
        if (std::ranges::count(EmotionsList, id)) return;
        EmotionsList.push_back(int16_t(id));
        DAL::Legacy::EmotionsAPI::SetGroup(EmotionsList);
    });
}
