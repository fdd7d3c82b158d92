/*
 * Reads item fields from GameData and turns what is missing into plain values. Tables by level
 * pass from GameDataGetString through the split into lines to GameDataGetProperty, which picks one
 * line and reads it as a number.
 */
#include "GameDataValues.h"

#include "Engine/Data/GameData.h"
#include "Engine/Log/Log.h"
#include "Engine/Text/Text.h"

bool GameDataValues::GameDataHasKey(const std::string& itemKey) { return GameData::Has(itemKey); }

std::string GameDataValues::GameDataGetString(const std::string& itemKey, const std::string& propertyKey) {
    const std::string& text = GameData::Text(itemKey, propertyKey);
    return text.empty() ? "none" : text;
}
int GameDataValues::GameDataGetInt(const std::string& itemKey, const std::string& propertyKey) {
    return GameData::Whole(itemKey, propertyKey);
}
float GameDataValues::GameDataGetFloat(const std::string& itemKey, const std::string& propertyKey) {
    // Only a line in the log: the lookup below still runs and gives the result.
    if (itemKey.empty()) Log::Error("GameDataGetFloat: the item key is null or empty");
    return GameData::Number(itemKey, propertyKey);
}

std::vector<std::string> GameDataValues::GameDataGetStringArray(const std::string& name, const std::string& key) {
    return Text::Split(GameDataGetString(name, key), '\n');
}
float GameDataValues::GameDataGetProperty(const std::string& name, const std::string& key, int upgrade) {
    const std::vector<std::string> lines = GameDataGetStringArray(name, key);
    const std::string& line = lines[std::min(size_t(std::max(upgrade, 0)), lines.size() - 1)];
    try {
        return line.empty() ? 0 : Value(line).As<float>();
    } catch (const BadValue&) {
        // Text that is no number ends here, such as the "none" of a missing field.
        return 0;
    }
}
