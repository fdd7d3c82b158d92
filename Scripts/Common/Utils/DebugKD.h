#pragma once
#include "Engine/Log/Log.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Text/Text.h"

// The log of the game's own code. What is said on a channel is written only for the channels that a finished build
// keeps; the rest is for developers, and only they see it, if they want on the screen too.
class DebugKD {
public:
    enum class Type {
        FRIENDS,
        STORE_IAP,
        GLOBAL_CHAT,
        GOOGLE_PLAY,
        BATTLE_ROYALE,
        SCENE_OBJECT_INSTANT,
        GAME_DATA,
        NOTIFICATIONS,
        OFFERS,
        ANALYTICS,
        ASSET_BUNDLES,
        BATTLE_CHEST,
        BLOCKS_CONTAINER,
        INFO
    };

    static void Log(Type channel, const std::string& message, bool inGame = false, float time = 3);
    static void LogError(Type channel, const std::string& message, bool inGame = false, float time = 3);
    static void Log(const std::string& message, bool inGame = false, float time = 3);
    static void LogError(const std::string& message, bool inGame = false, float time = 3);

    // With values for "{0}", "{1}" ...
    template <class... Values>
    static void LogFormat(const std::string& message, const Values&... values) {
        if (IsOn()) ::Log::Information(Text::Format(message, values...));
    }
    template <class... Values>
    static void LogErrorFormat(const std::string& message, const Values&... values) {
        if (IsOn()) ::Log::Error(Text::Format(message, values...));
    }
    template <class... Values>
    static void LogWarningFormat(const std::string& message, const Values&... values) {
        if (IsOn()) ::Log::Warning(Text::Format(message, values...));
    }

    static void ResultLog(bool result, const std::string& first, const std::string& second) {
        ::Log::Information(result ? first : second);
    }
    static void LogIList(const std::vector<std::string>& list, const std::string& startText = "", bool isError = false);
    static void LogIList(
        const std::vector<Ref<SceneObject>>& list, const std::string& startText = "", bool isError = false);

    static void SendGlobalMessage(const std::string& message, bool inGame, float time);

private:
    static bool IsOn();
};
DESCRIBE_ENUM(DebugKD::Type,
    (FRIENDS, STORE_IAP, GLOBAL_CHAT, GOOGLE_PLAY, BATTLE_ROYALE, SCENE_OBJECT_INSTANT, GAME_DATA, NOTIFICATIONS,
        OFFERS, ANALYTICS, ASSET_BUNDLES, BATTLE_CHEST, BLOCKS_CONTAINER, INFO))
