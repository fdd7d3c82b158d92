#pragma once
#include <optional>
#include <string>
#include <vector>

#include "Engine/Maths/Vector.h"

class Class;
enum class GameMode : int16_t;

// All that is to be said of a mode. The modes are the rows of Modes.cpp, which stands
// beside the matches that it names. Whoever does something differently in some modes
// asks here for that, and not which mode it is: so a new one is a new row.
struct ModeRules {
    // A number of the last match, as its result shows it.
    struct Figure {
        const int* value;
        const char* text;
        const char* icon = "";  // the large one needs none
    };
    // Its place among the ways into a battle.
    struct Tile {
        const char* picture = "";  // none: blocks
        Vector2 from, part{1, 1};  // which part of it, as shares from its lower left
    };

    GameMode mode{};
    GameMode like{};               // the mode by whose rules it is played, when it is another one
    const Class* match = nullptr;  // what runs it, a BaseMatchController; none: it can't be played, nor chosen

    // What players read: keys of texts
    const char* title = "";
    const char* description = "";  // in the choice of modes
    const char* greeting = "";     // at the start of a match, in large letters
    std::optional<Tile> tile;

    bool isTrial = false;  // no match: one practices, or walks through the map that one builds

    // Who plays against whom
    bool isOnline = false;      // people meet in a room
    bool isTeamMode = false;    // in two teams
    bool isDeathMode = false;   // every other player is an enemy
    bool isDeathMatch = false;  // everybody fights everybody, bots too
    bool gathersAll = false;    // people of any strength, until all begin at once; then nobody comes in, or back

    // The match
    const char* begins = "Spawn";  // the points of the map where players come into it
    bool hasSides = false;         // there they have "_A" and "_B" behind their name, one for each side
    bool limitsSupplies = true;    // one life has room for a few medkits and grenades
    bool keepsSupplies = false;    // those that the player uses are only tried: he still owns them afterwards
    bool killsInARow = true;       // count, and are told
    bool enemiesFly = false;       // kills are told below the sight, to leave the sky free
    bool botsRest = false;         // while the player is dead
    bool deadLookOn = true;        // at the others, one after the other; else only at who did it
    bool pickupsChange = true;     // what nobody picks up becomes something else
    // Who dies is out, and the last one who is left, or side, has
    // won. No table has an order, as it would tell who is left.
    bool lastOneWins = false;
    bool bringsNothing = false;   // one fights with what he finds and crafts there; his own waits: StartEquipment
    bool takesMaterials = false;  // to build, as much as one has gathered; elsewhere blocks cost nothing
    bool canHide = false;         // no shot shows on the map, and a name only over whom one aims at
    // Nothing can be won or lost: a squad is spread over both sides,
    // and who is alone may wait for others as long as he likes.
    bool isFriendly = false;

    // Its end
    const char* pays = "";          // how the settings of what it brings end: "MinExp-2"; none: in its own number
    std::vector<Figure> result;     // up to three, the first one large
    std::optional<Figure> comesTo;  // heads the result in place of victory or defeat, where nobody can win
    const int* best = nullptr;      // the player's highest BattleResults::Score so far
    bool leavingEnds = false;       // whoever leaves has played it to its end, and is paid like all others
    const char* advice = "";        // in place of a reward, when there was none: how one earns something
    bool listsPlayers = false;      // over the result: who took part, and how well they did

    // One that says what it brings, such as "MinExp-2" for "MinExp".
    std::string Setting(const std::string& name) const { return name + (*pays ? pays : std::to_string(int(mode))); }

    // One that can't be played when there is no such mode.
    static const ModeRules& Of(int mode);
    static const ModeRules& Of(GameMode mode) { return Of(int(mode)); }
    static const std::vector<ModeRules>& All();

    // Whoever has the rows hands them over: `static const ModeRules::Table modes(&Rows);`
    struct Table {
        explicit Table(const std::vector<ModeRules>& (*rows)());
    };
};
