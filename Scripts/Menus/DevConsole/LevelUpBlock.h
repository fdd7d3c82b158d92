/*
 * Writes one level's number, experience and rewards into the labels of its row, asking
 * LevelController at the moment the row is activated. UI_Console copies the rows and gives each
 * its level.
 */
#pragma once
#include "Engine/Interface/Label.h"
#include "LevelController.h"

namespace DevConsole {
    // A row of the table of levels: what a level takes and brings.
    class LevelUpBlock : public Component {
    public:
        // Must be set before the row is activated; a change afterwards doesn't reach the labels by
        // itself.
        int level = 0;

    private:
        Ref<Label> labelLevel, labelExp, labelCoins, labelGems;

        void OnActivated() override {
            labelLevel->SetText("Lvl " + std::to_string(level));
            labelExp->SetText(std::to_string(LevelController::GetExpByLevel(level)));
            labelCoins->SetText(std::to_string(LevelController::GetRewardCoinsByLevel(level)));
            labelGems->SetText(std::to_string(LevelController::GetRewardGemsByLevel(level)));
        }

        DESCRIBE(LevelUpBlock, (Component), (level), (labelLevel, labelExp, labelCoins, labelGems))
    };
}
