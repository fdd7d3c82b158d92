#pragma once
#include <string>
#include <vector>

#include "ServerCopy.h"
#include "Singleton.h"

// The gestures that the player's character can make.
class UserEmotions : public Singleton<UserEmotions> {
public:
    std::vector<int16_t> EmotionsList;

    static Routine LoadData();
    static int GetIdByUglyName(const std::string& uglyId);  // "Emotion12" is 12; -1 when it is none
    static bool IsContains(const std::string& uglyId);
    static std::vector<std::string> GetUglyArray();
    void AddEmotion(const std::string& uglyId);

private:
    static ServerCopy _copy;
};
