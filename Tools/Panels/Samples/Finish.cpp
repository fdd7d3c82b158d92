// How a match has ended.
#include "BattleResults.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "FinishPanelBase.h"
#include "HamsterInvasionController.h"
#include "MenuController.h"
#include "StoryResult.h"
#include "Tools/Panels/PanelContents.h"

namespace {
    // The best that anybody may reach there.
    void EndInTheArena() {
        // FinishMenu() takes no arguments, so all that it is to show of the match has to stand in
        // these static members before it is called.
        BattleResults::LastGameMode = GameMode::Arena;
        BattleResults::MatchResult = MatchResult::Lose;
        BattleResults::Wave = 24;
        BattleResults::Kills = 352;
        // The assignment runs from right to left: Best becomes 128400 first and Score takes the
        // same value, which agrees with IsRecord.
        BattleResults::Score = BattleResults::Best = 128400;
        BattleResults::IsRecord = true;
        BattleResults::Reward = {25, 84};
        // The panel has to be in the scene already, because the result of the search is used at
        // once.
        Scenes::FindFirst<FinishPanelBase>()->FinishMenu();
    }

    void EndTheStory(bool isWon) {
        BattleResults::LastGameMode = GameMode::HamsterInvasion;
        BattleResults::MatchResult = isWon ? MatchResult::Win : MatchResult::Lose;
        // The type is named on both sides because a conditional expression can't choose between
        // bare braces. A win gives {6, 15}, a defeat {0, 1}.
        BattleResults::Reward = isWon ? MatchReward{6, 15} : MatchReward{0, 1};
        // Static members outlive a call, so an earlier boost would stay here if it weren't
        // emptied.
        BattleResults::Boost = {};
        HamsterInvasionController::allSaved = 9;
        HamsterInvasionController::allKidnapped = 5;
        HamsterInvasionController::timeOfMatch = 743;
        // The same stars are set after a defeat. The gap in the middle shows that each star has
        // its own flag and isn't counted from the left.
        StoryResult::Stars = {true, false, true};
        Scenes::FindFirst<FinishPanelBase>()->FinishMenu();
    }

    void WinTheIsland() {
        BattleResults::MatchResult = MatchResult::Win;
        BattleResults::Place = 1;
        BattleResults::Kills = 7;
        BattleResults::PlayersOnStart = 16;
        BattleResults::Built = 24;
        BattleResults::Mined = 131;
        BattleResults::Reward = {24, 80};
        MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleFinish);
    }

    void EndAlone() {
        // PlayersOnStart becomes 1 first and Place takes it over, so he is the first of one.
        BattleResults::Place = BattleResults::PlayersOnStart = 1;
        BattleResults::Kills = 0;
        BattleResults::Reward = BattleResults::Boost = {};
        MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleFinish);
    }

    void WaitForHost() {
        WinTheIsland();
        // This comes last because the label has to be there to be found, and so that nothing in
        // WinTheIsland() writes over the text.
        Scenes::Find("again")->GetBelow<Label>()->SetText(Localization::Text("finish.waits"));
    }
}

// EndTheStory() needs an argument and is therefore wrapped in lambdas, while the others go in by
// address.
static const PanelRows rows{
    {"UI/Battle/Finish/Classic arena", {.call = &EndInTheArena, .scene = "Arena"}},
    {"UI/Battle/Finish/Classic story", {.call = [] { EndTheStory(true); }, .scene = "Harbor"}},
    {"UI/Battle/Finish/Classic story lost", {.call = [] { EndTheStory(false); }, .scene = "Harbor"}},
    {"UI/Menu/Panel_BattleRoyaleFinish", {.scene = "Harbor"}},
    {"UI/Menu/Panel_BattleRoyaleFinish won", {.call = &WinTheIsland, .scene = "Harbor"}},
    {"UI/Menu/Panel_BattleRoyaleFinish alone",
        {.hidden = {"flight", "fair wind"}, .call = &EndAlone, .scene = "Harbor"}},
    {"UI/Menu/Panel_BattleRoyaleFinish host away", {.call = &WaitForHost, .scene = "Harbor"}},
    {"UI/Menu/Panel_BattleRoyaleFinish watching",
        {.texts = {{"watched", "Captain Longsplice"}}, .hidden = {"result"}, .scene = "Harbor"}},
};
