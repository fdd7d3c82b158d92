#pragma once
#include <string>
#include <vector>

// Fields of the items in the game's tables, as the game asks for them: a missing text is "none", a missing number is 0.
class GameDataValues {
public:
    static bool GameDataHasKey(const std::string& itemKey);
    static std::string GameDataGetString(const std::string& itemKey, const std::string& propertyKey);
    static int GameDataGetInt(const std::string& itemKey, const std::string& propertyKey);
    static float GameDataGetFloat(const std::string& itemKey, const std::string& propertyKey);

    // Values that grow with the level of an item have a line for
    // each level; the last one stands for all higher levels too.
    static std::vector<std::string> GameDataGetStringArray(const std::string& name, const std::string& key);
    static float GameDataGetProperty(const std::string& name, const std::string& key, int upgrade);
};
