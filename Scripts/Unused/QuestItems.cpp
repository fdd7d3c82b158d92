/*
 * Fills the items of three quest lists and leads the player to where a quest can be done. Each
 * UpdateItem first runs that of PadItem, then switches buttons and marks by the state of _quest or
 * of the shared SoftTaskController. For TasksItem the quest's pad type picks a row of the table
 * ways: UpdateItem takes the caption from it, and ModeClick runs its function, which opens a menu,
 * enters a room or starts a game.
 */
#include "QuestItems.h"

#include <algorithm>

#include "Engine/Data/Localization.h"
#include "Engine/Maths/Random.h"
#include "Engine/Text/Text.h"
#include "GameMode.h"
#include "LevelLoader.h"
#include "LoadingMenuController.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "ModeRestrictController.h"
#include "ModeRules.h"
#include "RelayController.h"
#include "SoftTaskController.h"

using SoftTasks::SoftTask, SoftTasks::SoftTaskController;

static std::string ProgressOf(const SoftTask& quest) {
    return std::to_string(quest.progressCurrent) + "/" + std::to_string(quest.progressWin);
}

void DailyItem::UpdateItem() {
    PadItem::UpdateItem();
    // The two flags give four cases: open and not ready shows the change button, ready and open
    // the prize button under _block, ready and closed the done mark under _block, and neither
    // shows none of the four.
    const bool isReady = _quest->IsReady(), isOpen = _quest->activated;
    _buttonChange->SetActive(isOpen && !isReady);
    _block->SetActive(isReady);
    _buttonGet->SetActive(isReady && isOpen);
    _done->SetActive(isReady && !isOpen);
    _labelProgress->SetText(ProgressOf(*_quest));
}
void DailyItem::GetPrize() { SoftTaskController::onChanged(); }

void BlockItem::UpdateItem() {
    PadItem::UpdateItem();
    const SoftTaskController::Data& data = SoftTaskController::Instance().data;
    // An empty list counts as a finished day too, since none_of is true for it.
    const bool isDayDone = std::ranges::none_of(data.dailyTasks, &SoftTask::activated);
    // With 3 blocks completed and quests of the day still open, item 4 is selected (4 - 1 == 3 -
    // 0). Once none is open, 1 is taken off, so that item 3, the one just completed, stays
    // selected instead of the next.
    selector->SetActive(numQuest - 1 == data.completedDailyBlocks - isDayDone);
    _block->SetActive(!_quest->activated);
}
std::string BlockItem::Header() const { return std::to_string(numQuest) + " " + Localization::Text("0475"); }

// --- The way to where a quest can be done

static void OpenBuilder() {
    LoadingMenuController::Instance()->SetLoadingBetweenScenes(true);
    LevelLoader::LoadLevel("Builder");
}
static void PlayOwnMap() {
    constexpr int players = 10;
    const std::string name = Localization::Text("0639") + std::to_string(Random::Between(0, 1000));
    RelayController::CreateRoom(0, "Builder", players, name, "");
}
static void PlayAnything() {
    std::vector<GameMode> modes{GameMode::HamsterInvasion, GameMode::BotDeathMatch, GameMode::Arena,
        GameMode::TeamBattle, GameMode::CapturePoint, GameMode::BattleRoyale};
    // Modes that aren't matches or are restricted now drop out before the draw, so the draw is
    // among playable ones. If none is left, the click does nothing.
    std::erase_if(modes, [](GameMode mode) {
        return !ModeRules::Of(mode).match || !ModeRestrictController::IsModeAvailable(int(mode));
    });
    if (modes.empty()) return;
    const int mode = int(modes[size_t(Random::Between(0, int(modes.size())))]);
    // The sign of the mode's number decides: above 0 it is joined through the relay, 0 or below is
    // played offline.
    if (mode > 0) RelayController::JoinMap(mode, false);
    else RelayController::PrepareOfflineGame(mode);
}
static void PlayArena() { RelayController::PrepareOfflineGame(int(GameMode::Arena)); }

// The number of a SoftTask::Pad is the index here, so the rows must keep the order of that enum; a
// row put in between would shift all later ones. The caption is a key for Localization, and an
// empty function makes the button do nothing.
static constexpr struct {
    const char* caption;
    void (*go)();
} ways[] = {
    {"0071",
        [] {
            MenuEvents::OpenMenuEvent(MenuType::Shop, {"Guns", ""});
        }},
    {"0374", [] { MenuEvents::OpenMenuEvent(MenuType::Bank); }},
    {"0090", &PlayArena},
    {"0811", [] {}},
    {"1007", [] { MenuEvents::OpenMenuEvent(MenuType::Chests); }},
    {"0859", &OpenBuilder},
    {"0021", [] {}},
    {"0858", [] { MenuEvents::OpenMenuEvent(MenuType::Craft); }},
    {"0605", &PlayArena},
    {"0447", [] { SoftTaskController::ProgressTask(SoftTask::Type::GoToWeb, 1); }},
    {"0090", [] { RelayController::JoinMap(ModeRestrictController::GetRandomBasicOnlineMode(), false); }},
    {"0090", [] { RelayController::JoinMap(ModeRestrictController::GetRandomBasicOnlineMode(), true); }},
    {"0090", &PlayOwnMap},
    {"0090", &PlayAnything},
    {"0090", [] { MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleStart); }},
    {"0850",
        [] {
            MenuEvents::OpenMenuEvent(MenuType::Shop, {"BattleRoyal", ""});
        }},
};

void TasksItem::UpdateItem() {
    PadItem::UpdateItem();
    const SoftTask::Pad pad = _quest->GetPadType();
    const std::string caption = Localization::Text(ways[size_t(pad)].caption);
    _mode->SetText(pad == SoftTask::Pad::Chest ? Text::Replace(caption, "x", "") : caption);
    _buttonMode->SetActive(!_quest->IsReady());
    _buttonGet->SetActive(_quest->IsReady());
    // A quest that needs a single step gets no counter, as "0/1" would add nothing to the buttons.
    _labelProgress->SetText(_quest->progressWin < 2 ? "" : ProgressOf(*_quest));
}
void TasksItem::ModeClick() { ways[size_t(_quest->GetPadType())].go(); }
