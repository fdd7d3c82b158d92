#pragma once
#include <map>

#include "SingletonComponent.h"

// Gets the configuration from the server: most numbers and switches of
// the game, as texts under their names. PropManager reads single values.
class ConfigLoader : public SingletonComponent<ConfigLoader> {
public:
    ConfigLoader() { Persistent = true; }

    using Table = std::map<std::string, std::string, std::less<>>;

    static inline Table ConfigData;
    static inline bool Ready = false;
    // In percent, for each thing that is broken in the battle royale.
    static inline int ChanceToBonusCreateInBattleRoyal = 0, ChanceToResourceCreateInBattleRoyal = 0;
    BEGINS_ANEW(ConfigData, Ready, ChanceToBonusCreateInBattleRoyal, ChanceToResourceCreateInBattleRoyal)

    static std::string CurrentConfigLink();  // each version of the game has its own
    void LoadConfig(std::function<void()> onDone, std::function<void()> onFail);

    // Only innermost elements count. Where a name comes again it gets
    // "_0", "_1" and so on behind it. False when the text is no XML.
    static bool CreateTable(const std::string& text, Table& outputDict);

private:
    static constexpr int REPEAT_CONNECTION = 1000;
    void Use();

    DESCRIBE(ConfigLoader, (SingletonComponent<ConfigLoader>), (CurrentConfigLink))
};
