// Prices: for each level what it opens in the shop and for how much, beside what an average player has earned by then
// if he saves everything. Prices, levels and rewards are tuned by it.
#include <cstdio>

#include "Engine/Content/Resources.h"
#include "Engine/Data/Files.h"
#include "Folders.h"
#include "ItemLoader.h"
#include "LevelController.h"
#include "Tools/Panels/PanelTables.h"

int main() {
    constexpr float experience = 5, coins = 13;  // that an average match brings
    Resources::AddFolder(ASSETS);
    Resources::AddFolder(BUILT_CONTENT);
    Files::SetFolder("build/prices");
    Log::SetShown(false);
    LoadPanelTables();

    std::printf("level  matches  coins  gems  opens, for so many coins or gems (*)\n");
    int rewards = 0, gems = 0;
    for (int level = 1; level <= LevelController::GetCountLevels(); level++) {
        const float matches = float(LevelController::GetExpByLevel(level)) / experience;
        rewards += LevelController::GetRewardCoinsByLevel(level);
        gems += LevelController::GetRewardGemsByLevel(level);
        std::printf("%5d  %7.0f  %5.0f  %4d ", level, matches, matches * coins + float(rewards), gems);
        for (const std::string& category : ItemLoader::Categories())
            for (const ShopItem& item : ItemLoader::GetItemList(category))
                if (std::max(item.OpenLevel, 1) == level && item.price.Value)
                    std::printf(" %s %d%s", item.ItemId.c_str(), item.price.Value,
                        item.price.Currency == Currency::Energy ? "*" : "");
        std::printf("\n");
    }
}
