/*
 * Lays down the rules of the game's modes as one table, a row for each, and hands the function
 * that builds it to ModeRules. A row ties a mode to its texts, its switches and, in many cases,
 * the controller class that runs its match. What the end of a match shows is chosen in the row
 * too, from a few figures that point into BattleResults. Nothing here runs a match: the rows are
 * data, and changing how a mode behaves by them means changing a switch, not code.
 */
#include "ArenaController.h"
#include "BattleRoyaleController.h"
#include "FriendlyMatchController.h"
#include "GameMode.h"
#include "HamsterInvasionBattleController.h"
#include "ModeRules.h"
#include "PracticeController.h"
#include "UserStatistic.h"
#include "WalkController.h"

using enum GameMode;

// The tiles of the window with all ways into a battle stand in this order.
static const std::vector<ModeRules>& Rows() {
    // The figures take the address of a value in BattleResults and not the value itself, so the
    // table can be built before any match has ended. They stand ahead of the list because its rows
    // are made from them.
    static const ModeRules::Figure waves{&BattleResults::Wave, "0604"};
    static const ModeRules::Figure kills{&BattleResults::Kills, "finish.kills", "kills"};
    static const ModeRules::Figure score{&BattleResults::Score, "arena.score"};
    static const ModeRules::Figure best{&BattleResults::Best, "finish.best", "medal"};
    // Built at the first call and kept from then on, so the reference that Rows() returns stays
    // good and later calls get the same list. The members named in a row must follow the order of
    // their declaration in ModeRules, or it doesn't compile; one that is left out takes its
    // default. BotDeathMatch, for instance, names no match but says that it is like DeathMatch. A
    // new row with a tile belongs ahead of BattleRoyale, at the place where its tile shall stand.
    static const std::vector<ModeRules> all{
        {.mode = Arena,
            .match = &ClassOf<ArenaController>(),
            .title = "mode.arena",
            .greeting = "0815",
            .tile = {{"PreviewMaps/Arena1_Preview"}},
            .hasSides = true,
            .limitsSupplies = false,
            .killsInARow = false,
            .botsRest = true,
            .result = {score, kills, best},
            .comesTo = waves,
            .best = &UserStatistic::MaxScoreArena,
            .leavingEnds = true,
            .advice = "finish.nothing.waves"},
        {.mode = HamsterInvasion,
            .match = &ClassOf<HamsterInvasionBattleController>(),
            .title = "mode.story",
            .tile = {{"Interface/places/story"}},
            .limitsSupplies = false,
            .enemiesFly = true,
            .deadLookOn = false},
        {.mode = TeamBattle,
            .match = &ClassOf<FriendlyMatchController>(),
            .title = "mode.playersMaps",
            .description = "mode.playersMaps.text",
            .greeting = "playersMaps.begins",
            .tile = {{"PreviewMaps/Builder_Preview", {0.3f, 0.1f}, {0.7f, 0.7f}}},
            .isOnline = true,
            .isTeamMode = true,
            .hasSides = true,
            .isFriendly = true},
        {.mode = BuilderMode,
            .match = &ClassOf<WalkController>(),
            .title = "garage.builder",
            .tile = ModeRules::Tile(),
            .isTrial = true,
            .isDeathMode = true,
            .isDeathMatch = true,
            .keepsSupplies = true},
        {.mode = Tutorial,
            .match = &ClassOf<PracticeController>(),
            .title = "mode.practice",
            .greeting = "mode.practice.text",
            .tile = {{"Interface/places/practice"}},
            .isTrial = true,
            .isDeathMode = true,
            .begins = "Spawn_Practice",
            .limitsSupplies = false,
            .keepsSupplies = true,
            .pickupsChange = false},
        {.mode = CapturePoint,
            .title = "mode.capturePoint",
            .description = "0889",
            .greeting = "capture.begins",
            .tile = {{"PreviewMaps/Fort_Preview", {0.42f, 0.28f}, {0.5f, 0.5f}}},
            .isOnline = true,
            .isTeamMode = true,
            .hasSides = true,
            .result = {kills},
            .listsPlayers = true},
        {.mode = BotDeathMatch,
            .like = DeathMatch,
            .title = "mode.bots",
            .greeting = "0810",
            .tile = {{"PreviewMaps/ClashTavrin_Preview", {0.5f, 0.4f}, {0.5f, 0.5f}}},
            .isDeathMode = true,
            .isDeathMatch = true,
            .result = {kills},
            .listsPlayers = true},

        // Without a tile
        {.mode = BattleRoyale,
            .match = &ClassOf<BattleRoyaleController>(),
            .title = "mode.battleRoyale",
            .greeting = "royale.begins",
            .isOnline = true,
            .isDeathMode = true,
            .gathersAll = true,
            .begins = "RespawnWarmUp",
            .limitsSupplies = false,
            .lastOneWins = true,
            .bringsNothing = true,
            .takesMaterials = true,
            .canHide = true},
        {.mode = DeathMatch,
            .title = "0087",
            .description = "0331",
            .greeting = "0810",
            .isOnline = true,
            .isDeathMode = true,
            .isDeathMatch = true,
            .result = {kills},
            .listsPlayers = true},
    };
    return all;
}
// Takes the function and not the list, so the rows come into being when Rows() is first called.
// Even a call while other static objects are still being set up gets the whole list.
static const ModeRules::Table modes(&Rows);
