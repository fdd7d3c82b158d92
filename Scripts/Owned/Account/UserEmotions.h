#pragma once
#include "Dal/DAL/Api/EmotionsAPI.h"
#include "OwnedItems.h"

// The gestures that the player's character can make.
class UserEmotions : public OwnedItems<UserEmotions, int16_t> {
public:
    static constexpr DAL::Routes Server = DAL::Legacy::EmotionsAPI::All;
    static int NumberOf(const std::string& key) { return GetIdByUglyName(key); }

    const std::vector<int16_t>& EmotionsList = _owned;
    static int GetIdByUglyName(const std::string& uglyId);  // "Emotion12" is 12; -1 when it is none
    static bool IsContains(const std::string& uglyId) { return Has(uglyId); }
    static std::vector<std::string> GetUglyArray();
    void AddEmotion(const std::string& uglyId) {
        if (!Has(uglyId)) Add(uglyId);
    }
};
extern template class OwnedItems<UserEmotions, int16_t>;
