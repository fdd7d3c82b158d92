/*
 * Sets up a small battle on a made-up map and checks what the corner map, the names over figures
 * and the circles of the storm show, then looks at the pictures and starting places of the maps
 * themselves. The constructor of BattleMap loads the scene, names the player's object as body and
 * as the one to follow, and keeps the controller of the map. The tests move others, send input or
 * raise storm events, let frames pass and read the widgets that result. Game mode, input and the
 * switches of the names are shared state, so the order of the steps within a test matters.
 */
#include "Battle.h"
#include "BotWeapon.h"
#include "ChangeCameraNames.h"
#include "DamageGetter.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Csv.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "KeyInputKeeper.h"
#include "Life.h"
#include "Maps.h"
#include "MenuController.h"
#include "MenuType.h"
#include "MinimapController.h"
#include "MinimapPoint.h"
#include "NameController.h"
#include "PlayerEyes.h"
#include "PlayerTeam.h"
#include "Respawn.h"
#include "ShoulderView.h"
#include "StormController.h"
#include "TargetableObject.h"

namespace {
    // Somebody else in the battle, who shoots when he is told to.
    class Other : public DamageGetter {
    public:
        // With both false he is a living enemy. Either flag makes IsEnemy false, but only isDead
        // makes IsDead true, so a mate and a dead man can still be told apart.
        bool isMate = false, isDead = false;

    private:
        bool IsEnemy() const override { return !isMate && !isDead; }
        bool IsDead() const override { return isDead; }
        DESCRIBE(Other, (DamageGetter), ())
    };
}

// The player on a map of four units a meter, with its picture in the corner and the names over others.
struct BattleMap : LoggedInWorld {
    Ref<MinimapController> map;

    // The order counts: the table is loaded before Maps reads it, the mode is set before the scene
    // brings the battle screen, and "Me" becomes body and followed figure once the scene has
    // created him. The last two frames let the map catch up with him.
    BattleMap() {
        // With scale 4 and offset 2:-12 a place x, z of the world lies at (x + 2) * 4, (z - 12) *
        // 4 from the middle of the picture. The player at 10, 20 is therefore at 48, 32.
        GameData::Load(
            R"({"Maps":{"Pond":{"Modes":"-2","MinimapScale":"4","MinimapOffset":"2:-12","MinimapSize":"640","SizeX":"80","SizeY":"112"}}})");
        Maps::GetMaps();
        Battle::Begin(GameMode::Arena);
        Write("Scenes/Pond.xml",
            R"(<scene><object name="Eyes"><Camera main="true"/></object><object name="Me" position="10 1.6 20" rotation="0 90 0"/>
            <object template="Interface/battle"/></scene>)");
        Scenes::Load("Pond");
        RunFrames(2);
        Life::Mine().body = PlayerEyes::followed = Scenes::Find("Me");
        map = MinimapController::instance;
        RunFrames(2);
    }
    // A mark on the map is matched to its figure through the object of the TargetableObject, so
    // that component comes along with Other, whose flags the tests change.
    static Ref<Other> Somebody(const Vector3& place) {
        const Ref<SceneObject> object = Make("Somebody");
        object->SetPosition(place);
        object->Add<BoxCollider>();
        object->Add<TargetableObject>();
        return object->Add<Other>();
    }
};

TEST_F(BattleMap, MovesUnderThePlayer) {
    EXPECT_EQ(MinimapController::GetMapSize(), Vector2(80, 112));
    const Ref<SceneObject> picture = map->Object()->Child("clip/map"), me = map->Object()->Child("clip/me");
    // The picture is shifted by minus the player's 48, 32, which keeps his arrow in the middle of
    // the clip.
    EXPECT_EQ(picture->LocalPosition(), Vector3(-48, -32, 0));
    EXPECT_EQ(me->LocalPosition(), Vector3());
    EXPECT_NEAR(Vector3::Angle(me->Up(), Vector3::Right), 0, 0.1f) << "he looks to the east";

    // A mark of size 18 must stay inside as a whole, so it may go half of the remaining width away
    // from the player. He is at 48, 32: a mark at x 50 stays, one at y 300 is drawn back to 32 +
    // edge.
    const float edge = (float(map->Object()->Child("clip")->Get<Widget>()->Width()) - 18) / 2;
    EXPECT_EQ(map->InSight({50, 30, 0}, 18), Vector3(50, 30, 0));
    EXPECT_EQ(map->InSight({50, 300, 0}, 18), Vector3(50, 32 + edge, 0))
        << "it is far in the north, and seen at the upper edge";

    map->SwichSizeMap();
    EXPECT_FALSE(map->bigSizeOfMap) << "nothing on it has a name";
    // A copy of the first entry gives the map a named place. Until there is one, SwichSizeMap
    // leaves the map small.
    Copy(picture->Child("places")->Child(0), At(picture->Child("places")));
    const int small = map->Object()->Get<Widget>()->Width();
    map->SwichSizeMap();
    RunFrames(1);
    // On the big map the roles are swapped: the picture rests in the middle and the arrow moves to
    // 48, 32.
    EXPECT_EQ(picture->LocalPosition(), Vector3());
    EXPECT_EQ(me->LocalPosition(), Vector3(48, 32, 0));
    EXPECT_GT(map->Object()->Get<Widget>()->Width(), 640);
    map->SwichSizeMap();
    EXPECT_EQ(map->Object()->Get<Widget>()->Width(), small);

    map->SwichSizeMap();
    RunFrames(1);
    InputFeed::MoveMouseTo({40, 40});  // beside it
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    InputFeed::Release(Key::Mouse0);
    RunFrames(1);
    EXPECT_FALSE(map->bigSizeOfMap);

    // A click in the middle of the screen closes the big map just as one beside it does. It has to
    // be asked for as taken while the button is still down.
    map->SwichSizeMap();
    RunFrames(1);
    InputFeed::MoveMouseTo({640, 360});
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    EXPECT_TRUE(Input::IsTaken(Key::Mouse0)) << "the click that closes it is no shot";
    InputFeed::Release(Key::Mouse0);
    RunFrames(1);
    EXPECT_FALSE(map->bigSizeOfMap);

    map->SwichSizeMap();
    InputFeed::Press(Key::Escape);
    RunFrames(1);
    EXPECT_TRUE(!map->bigSizeOfMap && Input::IsTaken(Key::Escape)) << "it closes this and no more";
    InputFeed::Release(Key::Escape);

    // From here on the map is opened by its key, which needs the key bindings and a menu
    // controller in the scene.
    KeyInputKeeper::Init("");
    Make("Menus")->Add<MenuController>();
    const auto press = [](Key key) {
        InputFeed::Press(key);
        RunFrames(1);
        InputFeed::Release(key);
        RunFrames(2);
    };
    press(Key::M);
    EXPECT_TRUE(map->bigSizeOfMap);
    // An opening menu closes the big map, and the key M is then refused until the menus are closed
    // again.
    MenuEvents::OpenMenuEvent(MenuType::Pause);
    RunFrames(1);
    EXPECT_FALSE(map->bigSizeOfMap) << "it would lie over what opens";
    press(Key::M);
    EXPECT_FALSE(map->bigSizeOfMap);
    MenuController::Instance->CloseAll();
    RunFrames(3);

    map->SwichSizeMap();
    // Switching the object off and on stands for the screen that goes away at a death. The big
    // state must not survive it.
    map->Object()->SetActive(false);
    map->Object()->SetActive(true);
    EXPECT_FALSE(map->bigSizeOfMap) << "he has died over it, and looks on now";
}

// The mark of a mate is there from the start, that of an enemy only with his shots. It lasts about
// three seconds beyond the last one: still there after 2.9, gone after 3.1.
TEST_F(BattleMap, ShowsEnemiesWhileTheyShootAndSomeSecondsAfter) {
    const Ref<Other> enemy = Somebody({}), mate = Somebody({1, 0, 0});
    mate->isMate = true;
    const Ref<BotWeapon> weapon = Make("Gun", enemy->Object())->Add<BotWeapon>();
    // The component is switched off, and isShoot is set by hand below.
    weapon->SetEnabled(false);
    RunFrames(2);
    // Looks for the mark by the object it belongs to and reads its opacity. Somebody without any
    // mark counts as unseen, too.
    const auto seen = [&](const Ref<Other>& one) {
        for (const Ref<MinimapPoint>& point : Scenes::FindAll<MinimapPoint>())
            if (point->playerTO->Object() == one->Object()) return point->Object()->GetBelow<Sprite>()->Alpha() > 0;
        return false;
    };
    EXPECT_TRUE(seen(mate));
    EXPECT_FALSE(seen(enemy));
    weapon->isShoot = true;
    Run(5);
    EXPECT_TRUE(seen(enemy));
    weapon->isShoot = false;
    Run(2.9);
    EXPECT_TRUE(seen(enemy));
    Run(0.2);
    EXPECT_FALSE(seen(enemy));
    // A dead man is no enemy by IsEnemy, but neither may he be shown as a mate.
    mate->isDead = true;
    RunFrames(1);
    EXPECT_FALSE(seen(mate));
    mate->Object()->DestroyNow();
    RunFrames(2);
    // The mark of the destroyed mate is gone and the one of the enemy is left, so marks don't
    // outlive their figures, and the player has none of this kind.
    EXPECT_EQ(Scenes::FindAll<MinimapPoint>().size(), 1u);
}

TEST_F(BattleMap, NamesWhoIsLookedAt) {
    Battle::Begin(GameMode::BotDeathMatch);
    const Ref<Other> other = Somebody({0, 0, 10});
    const auto player = std::make_shared<VirtualPlayer>();
    // The color tag in front isn't part of what is shown, and the rest is cut after 25 characters,
    // which leaves the space after "the" at the end.
    player->Nickname = "[ff0000]Juniper the Third of the Northern Harbor";
    Ref<SceneObject> name = ChangeCameraNames::instance->CreateName(player, other->Object());
    const auto isSeen = [&] { return name->Child("plate")->Get<Widget>()->Alpha() == 1; };
    Run(0.5);
    EXPECT_EQ(name->GetBelow<Label>()->Text(), "Juniper the Third of the ");
    EXPECT_TRUE(isSeen());
    // Five meters aside at a distance of ten is about 27 degrees off the view, too far to count as
    // looked at. He stays there for the next two checks, so what shows his name then is the switch
    // or the team.
    other->Object()->SetPosition({5, 0, 10});
    Run(0.5);
    EXPECT_FALSE(isSeen());
    Battle::Begin(GameMode::Arena);
    NameController::AlwaysSeeEnemies = true;
    Run(0.5);
    EXPECT_TRUE(isSeen());
    NameController::AlwaysSeeEnemies = false;
    Battle::Begin(GameMode::TeamBattle);
    other->isMate = true;
    Run(0.5);
    EXPECT_TRUE(isSeen());
    other->isMate = false;

    Battle::Begin(GameMode::BattleRoyale);
    name->DestroyNow();
    const auto newcomer = std::make_shared<RelayPlayer>(7, false);
    // This player has no nickname yet, so the label holds just the level. The text has to follow
    // when the nickname is set below.
    name = ChangeCameraNames::instance->CreateName(newcomer, other->Object());
    EXPECT_EQ(name->GetBelow<Label>()->Text(), "lvl 0. ");
    newcomer->nickname = "Juniper";  // the accounts learn it a moment after his figure has come
    other->Object()->SetPosition({0, 0, 10});
    // He stands straight ahead, where the other modes would show his name. The order leaves the
    // switch on, so that his death afterwards hides the name in spite of it.
    for (const bool works : {false, true}) {
        NameController::AlwaysSeeEnemies = works;
        Run(0.5);
        EXPECT_EQ(isSeen(), works) << "on the island only the ability of a weapon shows who hides";
    }
    EXPECT_EQ(name->GetBelow<Label>()->Text(), "lvl 0. Juniper");
    other->isDead = true;
    Run(0.5);
    EXPECT_FALSE(isSeen());
    other->Object()->DestroyNow();
    RunFrames(2);
    // The name belongs to its figure: the reference is empty once the figure is destroyed and two
    // frames have passed.
    EXPECT_FALSE(name);
}

// Feeds the timer's event with the circle of now, the next circle and how far the first has moved
// to the second, and reads the places and sizes on the picture.
TEST_F(BattleMap, ShowsTheCirclesOfTheStormAndTheWayThere) {
    const auto part = [&](const std::string& name) { return map->Object()->Child("clip/map/" + name); };
    const auto isSeen = [&](const std::string& name) { return part(name)->IsActive(); };
    Make()->Add<StormController>();
    RunFrames(1);
    EXPECT_FALSE(isSeen("storm now") || isSeen("storm next") || isSeen("way")) << "it hasn't come yet";

    // The player stands at 10, 20; the map is shifted by 2, -12.
    BattleRoyaleTimer::onStorm({0, 0, 0, 0, 30}, {10, 0, 0, 0, 10}, 0.5f);
    RunFrames(1);
    // Halfway from center 0 to 10 and from radius 30 to 10 the circle has center 5 and radius 20.
    // That gives (5 + 2) * 4 = 28, (0 - 12) * 4 = -48 and a width of 2 * 20 * 4 = 160.
    EXPECT_EQ(part("storm now")->LocalPosition(), Vector3(28, -48, 0));
    EXPECT_EQ(part("storm now")->Get<Widget>()->Width(), 160);
    EXPECT_EQ(part("storm next")->LocalPosition(), Vector3(48, -48, 0));
    EXPECT_EQ(part("storm next")->Get<Widget>()->Width(), 80);
    // From 10, 20 to the next center 10, 0 it is 20 meters, less the radius of 10, times 4.
    EXPECT_EQ(part("way")->Get<Widget>()->Width(), 40) << "to the edge of the next one";
    // The way may be drawn from either end, hence the absolute value. It runs straight up and
    // down, as both places have the same x.
    EXPECT_NEAR(std::abs(Vector3::Dot(part("way")->Right(), Vector3::Up)), 1, 0.001f);

    BattleRoyaleTimer::onStorm({10, 0, 0, 0, 30}, {10, 20, 0, 0, 10}, 0);
    RunFrames(1);
    EXPECT_FALSE(isSeen("way")) << "he is there";
    // A next circle of radius zero means that there is none, so neither it nor a way to it is
    // drawn.
    BattleRoyaleTimer::onStorm({10, 0, 0, 0, 30}, {}, 1);
    RunFrames(1);
    EXPECT_FALSE(isSeen("storm next") || isSeen("way")) << "there is no safe place anymore";
}

// Every map that can be chosen has both of its pictures.
TEST(MapPictures, AreThere) {
    for (auto& row : ReadTable(Resources::ReadFile("Assets/Tables/Maps.csv"))) {
        // Rows without a value under "map" can't be chosen and need no pictures.
        if (row["map"].empty()) continue;
        // The width in the table has to be that of the picture, since places on the map are worked
        // out in its pixels.
        EXPECT_EQ(Texture::Load("Minimaps/" + row["key"]).Width(), std::stoi(row["MinimapSize"])) << row["key"];
        EXPECT_TRUE(Texture::Load("PreviewMaps/" + row["key"] + "_Preview")) << row["key"];
    }
}

TEST_F(LoggedInWorld, TheArenaBeginsOnItsOwnSideAlsoAfterAMatchWithOthers) {
    Make("Map")->Add<::Model>()->SetPath("harbor");
    // A team of 2 is left over from the match before. The arena must not take it into account, and
    // the place found has to be exactly one of those for Spawn_A.
    PlayerTeam::Mine = 2;
    Battle::Begin(GameMode::Arena);
    EXPECT_TRUE(std::ranges::count(Maps::PlacesHere("Spawn_A"), Respawn::Find().position, &Pose::position));
}

// What a player sees first of a map is the map: no post beside the crosshair, no
// stone before his feet, no wall that fills the picture or pushes the camera.
TEST_F(GameWorld, ABattleBeginsWithAFreeView) {
    // Three tests for each place: nothing within 5 meters around the crosshair, nothing within 3
    // meters a little below it, and few walls within 3 meters across the wider picture.
    constexpr float eyes = 1.6f, free = 5, freeBelow = 3, close = 3, back = 1.2f;  // meters
    constexpr int mostClose = 4;                                                   // of 19 directions
    for (const auto& [map, kind] : {std::pair<std::string, const char*>{"harbor", "Spawn_A"}, {"harbor", "Spawn_B"},
             {"harbor", "Spawn_Practice"}, {"arena", "Spawn"}, {"raid", "Spawn"}, {"island", "RespawnWarmUp"}}) {
        // The model alone would stop no ray. The MeshCollider makes the ground and walls of the
        // map something that Physics::Ray can hit.
        Write("Test/" + map + ".xml", R"(<object><Model path=")" + map + R"("/><MeshCollider/></object>)");
        const Ref<SceneObject> ground = Copy("Test/" + map);
        const std::vector<Pose> places = Maps::PlacesHere(kind);
        EXPECT_FALSE(places.empty()) << kind << " of the " << map;
        for (const Pose& place : places) {
            const std::string where = std::string(kind) + " of the " + map + " at " + PrintText(place.position);
            const Vector3 head = place.position + Vector3::Up * eyes;
            // Aims relative to the rotation of the place; a positive first angle looks down.
            const auto isFree = [&](float down, int aside, float meters) {
                return !Physics::Ray(
                    head, place.rotation * Quaternion::Euler(down, float(aside), 0) * Vector3::Forward, meters);
            };
            for (int aside = -8; aside <= 8; aside += 2)
                EXPECT_TRUE(isFree(0, aside, free)) << where << ", " << aside << " degrees aside";
            // At 15 degrees down, 3 meters lower the ray by about 0.8, so from eyes at 1.6 it
            // doesn't reach level ground. What it hits stands up from it.
            for (int aside = -16; aside <= 16; aside += 2)
                EXPECT_TRUE(isFree(15, aside, freeBelow)) << where << ", below, " << aside << " degrees aside";
            int walls = 0;
            // From -45 to 45 in steps of 5 are 19 rays, and a true value adds one to the sum. Up
            // to 4 of them may end at a wall.
            for (int aside = -45; aside <= 45; aside += 5) walls += !isFree(0, aside, close);
            EXPECT_LE(walls, mostClose) << where;
            // The camera behind the shoulder is moved closer when something is in its way.
            // Measured along the view, at least 1.2 meters have to remain between it and the head.
            const Vector3 eyes = ShoulderView::PlaceAt(head, place.rotation, {});
            EXPECT_GE(Vector3::Dot(head - eyes, place.rotation * Vector3::Forward), back) << where;
        }
        // The next map is put at the same place, and its rays must not hit this one.
        ground->DestroyNow();
    }
}
