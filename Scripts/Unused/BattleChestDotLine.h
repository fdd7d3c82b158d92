#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "SceneObjectActivateSwitcher.h"

namespace BattleChest {
    // The way to the next chest of the battle: a row of dots and chests, of
    // which each win lights the next one, with the line that leads there.
    class BattleChestDotLine : public Component {
    public:
        enum class DotType { Chest, Line, Dot };

        float numWins = 0;

        void Init();
        void CreateDotLine();

    private:
        Ref<Label> victoryLabel, timerLabel;
        Ref<SceneObject> chestDot, lineDot, simpleDot;  // what each kind is a copy of
        Ref<SceneObject> holder;
        std::vector<DotType> dotsInfo;

        float _nowCreationPosition = 0;

        Ref<SceneObjectActivateSwitcher> Create(DotType type);

        DESCRIBE(BattleChestDotLine, (Component), (numWins, Init, CreateDotLine),
            (victoryLabel, timerLabel, chestDot, lineDot, simpleDot, holder, dotsInfo))
    };
    DESCRIBE_ENUM(BattleChestDotLine::DotType, (Chest, Line, Dot))
}
