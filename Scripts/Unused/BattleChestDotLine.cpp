/*
 * Fills the labels and builds the row from dotsInfo. CreateDotLine empties the holder and finds
 * the left end, then Create places one copy after the other. They share _nowCreationPosition, so
 * the order of the calls is the order from left to right.
 */
#include "BattleChestDotLine.h"

#include "DateManager.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"

namespace BattleChest {
    void BattleChestDotLine::Init() {
        victoryLabel->SetText(Text::Format("{0} {1}/{2}", Localization::Text("0412"), numWins, int(dotsInfo.size())));
        const Ref<DateManager> dates = DateManager::Instance();
        if (dates) dates->WriteTimerOnLabel(timerLabel, TimeCounterType::BattleChestReset);
        CreateDotLine();
    }

    static float HalfWidth(BattleChestDotLine::DotType type) {
        return type == BattleChestDotLine::DotType::Chest ? 26 : 11.5f;
    }

    void BattleChestDotLine::CreateDotLine() {
        while (holder->ChildCount()) holder->Child(0)->DestroyNow();
        _nowCreationPosition = 0;
        // Half of the whole width, to centre the row: dot, dot, chest start at -49 and end at 49.
        for (const DotType type : dotsInfo) _nowCreationPosition -= HalfWidth(type);
        float passed = 0;
        for (size_t i = 0; i < dotsInfo.size(); i++) {
            if (i && dotsInfo[i] == DotType::Line) continue;
            // A line has the same test as the mark it leads to: with 1 win the first mark is lit,
            // the second and its line aren't.
            if (i) Create(DotType::Line)->SetActiv(numWins > passed);
            Create(dotsInfo[i])->SetActiv(numWins > passed);
            if (dotsInfo[i] != DotType::Line) passed++;
        }
    }

    Ref<SceneObjectActivateSwitcher> BattleChestDotLine::Create(DotType type) {
        // A line takes up no room, so it sits on the border between its neighbours.
        const float half = type == DotType::Line ? 0 : HalfWidth(type);
        _nowCreationPosition += half;
        Ref<SceneObject> source = simpleDot;
        if (type == DotType::Chest) source = chestDot;
        if (type == DotType::Line) source = lineDot;
        const Ref<SceneObject> made = Copy(source, holder);
        made->SetLocalPosition({_nowCreationPosition, 0, 0});
        made->SetActive(true);
        _nowCreationPosition += half;
        return made->Get<SceneObjectActivateSwitcher>();
    }
}
