/*
 * Leads a game that was started with a room's name through one match. Enter gives the player a
 * name and a level, then opens the room or joins it; once a battle scene has loaded, Play puts a
 * mind or a hermit and a diary on his body. Meanwhile a routine looks about once a second whether
 * there is still a reason to stay. The ways out end in Leave, which quits the program.
 */
#include "PartnerLife.h"

#include "BattleKeys.h"
#include "Career.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Data/GameData.h"
#include "Engine/Program/Companion.h"
#include "Engine/Program/Program.h"
#include "Engine/Program/Setting.h"
#include "GameMode.h"
#include "Hermit.h"
#include "Life.h"
#include "ModeController.h"
#include "PartnerDiary.h"
#include "PartnerGames.h"
#include "PartnerMind.h"
#include "PlayerNameGenerator.h"
#include "RelayController.h"
#include "RoomValues.h"
#include "UserData.h"

static const Setting<std::string> room("PartnerIn", "");                       // this game is a partner in that room
static const Setting<int> plays("PartnerPlays", int(GameMode::BattleRoyale));  // the mode
static const Setting<std::string> hides("PartnerHides", "");                   // and is a Hermit there

// Whoever opened the room plays as a person of that level might.
static bool StandsForPlayer() { return PartnerGames::AreAmongThemselves() && PartnerGames::Among() > 0; }

bool PartnerLife::IsPartner() { return !std::string(room).empty(); }

void PartnerLife::OnCreated() {
    constexpr unsigned longestAlone = 20 * 60;  // seconds
    // In a game that a person plays the component removes itself before it has registered for
    // anything.
    if (!IsPartner()) return Object()->Destroy();
    Companion::Outlive(longestAlone);
    Object()->SurviveSceneLoads();
    Relay::AddReceiver(Object());
    Scenes::onLoaded.Add({this, [this](const std::string& scene, Loading) { Play(scene); }});
    Start(LeaveInTime());
}

static constexpr int highestLevel = 20;

// Who he is hangs on his name: the same one is always the same person.
static size_t Trait() { return std::hash<std::string>()(UserData::Name); }
// Newcomers meet newcomers, and from the tenth level on anybody.
static int LevelAmong(int level) {
    constexpr int each = 2;
    const int highest = level > 0 ? std::min(each * level, highestLevel) : highestLevel;
    // The remainder, 0 to 19, is spread over the levels from 1 to highest. For level 3 highest is
    // 6, and a remainder of 13 gives 1 + 78 / 20 = 4. Level 0 and those from 10 on give the whole
    // range up to 20.
    return 1 + int(Trait() % highestLevel) * highest / highestLevel;
}
static std::string Character() {
    if (StandsForPlayer()) return "Partner_0";
    std::vector<std::string> fitting;
    for (const std::string& character : GameData::Items("Partners")) {
        const int from = GameData::Whole(character, "From"), to = GameData::Whole(character, "To");
        // Both bounds belong to the range, and ranges may overlap: then several characters fit one
        // level.
        if (UserData::Level >= from && UserData::Level <= to) fitting.push_back(character);
    }
    // The quotient chooses here because the remainder has already chosen the level; with the same
    // number, level and character would hang together. A trait of 53 has remainder 13 and quotient
    // 2, which among three characters takes the last. If none fits, the first of the table steps
    // in, so the table must not be empty.
    return fitting.empty() ? GameData::Items("Partners").front() : fitting[Trait() / highestLevel % fitting.size()];
}

void PartnerLife::Enter() {
    // The name has to be there before the level is worked out: LevelAmong hashes it, and an empty
    // one would give all newcomers the same trait.
    if (UserData::Name.empty()) {
        UserData::Name = PlayerNameGenerator::RandomName();
        DAL::Legacy::UserAPI::SetName(UserData::Name);
    }
    Career::Reach(StandsForPlayer() ? PartnerGames::Among() : LevelAmong(PartnerGames::Among()));
    if (PartnerGames::AreAmongThemselves()) return RelayController::CreateRoom(plays, "", 0, room, "");
    // He joins and doesn't open a room himself: if his is gone, nobody would be waiting in
    // another.
    RelayController::InvokeOnConnect([] { RelayController::JoinOnly(room, plays, &Leave); });
}

// Whoever opened the room stays like a person, until all is over.
void PartnerLife::OnJoinedRoom() {
    // IsPerson reads this mark, and PartnerGames counts by it who has arrived. The game that opens
    // the room goes without it, so the others see a person there and stay.
    Relay::LocalPlayer()->SetProperties({{"Partner", !PartnerGames::AreAmongThemselves()}});
}

// A partner needs no screen, and his hands are no keys.
void PartnerLife::Play(const std::string& scene) {
    const Ref<SceneObject>& me = Life::Mine().body;
    // Scenes outside a battle load as well and come through here; without a body there is nothing
    // to put a mind on.
    if (!ModeController::IsInBattle || !me) return;
    Log::Information("A partner plays in " + scene);
    if (const Ref<SceneObject> screen = Scenes::Find("UI Root")) screen->Destroy();
    if (const Ref<BattleKeys> keys = Scenes::FindFirst<BattleKeys>()) keys->Destroy();
    const bool isHermit = PartnerGames::AreAmongThemselves() && !std::string(hides).empty();
    const std::string character = isHermit ? hides : Character();
    // Either a hermit or a mind moves the body, not both. The diary is kept for both.
    if (isHermit) me->Add<Hermit>()->where = character;
    else me->Add<PartnerMind>()->Become(character);
    me->Add<PartnerDiary>()->story.character = character;
}

static bool IsPerson(const Relay::Player& player) { return !RoomValues::GetPlayerBool(player, "Partner"); }

Routine PartnerLife::LeaveInTime() {
    constexpr float lies = 8;  // seconds that he stays when he is dead
    co_await Seconds(1);
    // The wait stands in the loop's head, so that continue waits a second too instead of spinning.
    // Below 0, dead means that he isn't out; otherwise it is when that was first noticed.
    for (double dead = -1, begun = Time::Real();; co_await Seconds(1)) {
        if (!Relay::Room()) {
            // The way into the room is measured in real time, as the one who invited him does, and
            // he gives up after the same 300 s.
            if (Time::Real() > begun + PartnerGames::LongestWay) Leave("he has found no way into the room");
            continue;
        }
        if (!Life::Mine().isOver) dead = -1;
        else if (dead < 0) dead = Time::Now();
        // Death doesn't end the game that opened the room: the others may still be playing in it.
        if (dead >= 0 && Time::Now() > dead + lies && !PartnerGames::AreAmongThemselves()) Leave("he is dead");
        else if (std::ranges::none_of(Relay::Players(), &IsPerson)) Leave("no person is left in the room");
    }
}
void PartnerLife::Leave(const std::string& why) {
    Log::Information("The partner's game ends: " + why);
    Program::Quit();
}
