#pragma once
#include "Engine/Engine.h"

// One level: the experience that it takes, and what it brings.
struct LevelData {
    int lvl = 0, exp = 0, coins = 0, gems = 0;

    DESCRIBE(LevelData, (), (lvl, exp, coins, gems))
};

// The table of all levels. It comes with the configuration.
class LevelController : public Component {
public:
    static int GetCountLevels() { return int(_levels.size()); }
    static const LevelData* Find(int level);  // none when there is no such level
    static int GetExpByLevel(int level);      // 0 when there is none
    static int GetRewardCoinsByLevel(int level);
    static int GetRewardGemsByLevel(int level);
    static void Load(const std::string& json);

private:
    static inline std::vector<LevelData> _levels;
    BEGINS_ANEW(_levels)

    void OnCreated() override;
    void Init();

    DESCRIBE(LevelController, (Component), (GetCountLevels, GetExpByLevel, GetRewardCoinsByLevel, GetRewardGemsByLevel))
};
