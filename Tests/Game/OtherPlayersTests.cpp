#include <gmock/gmock.h>
#include <thread>

#include "Ammo.h"
#include "AppChatSendingController.h"
#include "ArmorController.h"
#include "ArmorOnPlayer.h"
#include "Battle.h"
#include "BattleController.h"
#include "BattleRoyaleController.h"
#include "CameraController.h"
#include "ChangeCameraNames.h"
#include "CharacterWorld.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Physics/Ragdoll.h"
#include "Engine/Rooms/Arguments.h"
#include "Events.h"
#include "FollowKiller.h"
#include "GameMode.h"
#include "Life.h"
#include "ObjectTrees.h"
#include "PartnerMind.h"
#include "PlayerDamageGetter.h"
#include "PlayerHealth.h"
#include "PlayerInit.h"
#include "PlayerSpeedController.h"
#include "PlayerStream.h"
#include "PlayerSuit.h"
#include "Tests/PaintedSkins.h"
#include "Tests/RoomGame.h"
#include "Tools/Panels/PanelTables.h"
#include "UserArmors.h"
#include "UserSkinsCustom.h"
#include "UserWeaponExt.h"
#include "UserWeapons.h"
#include "Wanted.h"
#include "Weapon.h"
#include "WeaponData.h"
#include "Whizzbang.h"
#include "Witness.h"

TEST(PlayerStateTests, TravelsInTenthsAndHundredths) {
    const auto travel = [](const PlayerState& state) { return PacketReader(Packed(state)).Take<PlayerState>(); };
    const PlayerState far = travel({{1, 2, 3}, 359.95f, -45.67f, {-1.5f, 0.3f}, 5000, "\2\3", true, false});
    EXPECT_EQ(far.position, Vector3(1, 2, 3));
    EXPECT_FLOAT_EQ(far.yaw, 359.9f);
    EXPECT_FLOAT_EQ(far.pitch, -45.6f);
    EXPECT_FLOAT_EQ(far.heading.x, -1);
    EXPECT_FLOAT_EQ(far.heading.y, 0.3f);
    EXPECT_FLOAT_EQ(far.speed, 3200);
    EXPECT_EQ(far.effects, "\2\3");
    EXPECT_TRUE(far.isShoot);
    EXPECT_FALSE(far.isNoAmmo);
}

// This machine's player and Anna, who speaks for herself, in one room.
struct OtherPlayersTests : CharacterWorld {
    Lobby lobby{[] { return 100 + Time::Real(); }};
    RoomGame anna{lobby, "1"};
    RoomGame mine{lobby, "2", RoomGame::OfThisMachine};
    static constexpr int annas = 1 << 16;
    Ref<PlayerManager_2> her;

    OtherPlayersTests() {
        me->Object()->DestroyNow();
        anna.name = "Anna";
        anna.client->CreateRoom({.name = "square"});
        Relay::JoinRoom("square");
        Write("Scenes/Field.xml",
            "<scene><object position=\"0 -0.5 0\"><BoxCollider _size=\"100 1 100\"/></object></scene>");
        Scenes::Load("Field");
        RunFrames(3);
        me = Relay::Create("Player", {{0, 0, -5}, {}, {}})->Get<PlayerManager_2>();
        me->Rebirth(true);
        me->Object()->SetPosition({0, 0, -5});
        anna.Create(annas, "Player", {0, 0, 5});
        for (const Ref<PlayerManager_2>& one : Scenes::FindAll<PlayerManager_2>())
            if (one != me) her = one;
        RunFrames(3);
        TakeErrors();  // the small world lacks places to begin at
    }
    void Calls(int view, const std::string& operation, const std::vector<Value>& arguments) {
        anna.Say(Packed(ToRooms::Call, CallFor::Others, 0, view, std::string_view(Packed(operation, arguments))));
    }
    void Tells(const PlayerState& state, double at) { anna.Show(annas, state, at); }
    int MyView() const { return me->Object()->Get<NetworkView>()->id; }
};

TEST_F(OtherPlayersTests, TakeNothingOfThisMachinesPlayer) {
    ASSERT_TRUE(her);
    EXPECT_EQ(her->Object()->Name(), "Player1");
    EXPECT_EQ(Life::Mine().body, me->Object());
    EXPECT_EQ(CameraController::instance->Object(), me->Object());
    EXPECT_TRUE(Camera::Main()->Object()->IsBelow(*me->Object()));
    const float speed = PlayerSpeedController::GetPlayerSpeed(), health = Life::Mine().Health();
    Tells({.position = {0, 0, 5}, .effects = "\2"}, Relay::Clock());
    Run(0.2);
    EXPECT_TRUE(her->Object()->Child("Effect"));
    EXPECT_EQ(PlayerSpeedController::GetPlayerSpeed(), speed);
    Events::BroadcastString("Finish");
    EXPECT_FALSE(her->finished);
    EXPECT_EQ(Life::Mine().Health(), health);

    anna.client->LeaveRoom();
    RunFrames(2);
    EXPECT_FALSE(her);
    EXPECT_EQ(Life::Mine().body, me->Object());
}

// Nobody is left alone on the island, nor hunted by all: one partner comes to whom he meets, the nearest.
TEST_F(OtherPlayersTests, AreVisitedByThePartnerNextToThemWhenNobodyIsNear) {
    const Ref<Target> farAway = PlaceAt<Target>(45);
    farAway->Object()->SetLayer(Layers::Find("Bot"));
    farAway->Object()->Add<TargetableObject>()->center = {};
    Wanted wanted(me->Object());
    float apart = 40;
    bool shoots = false;
    const auto isSoughtAfter = [&](int times) {
        for (int i = 0; i < times; i++) {
            const Vector3 place{float(i % 2) * 12, 0, 5};
            her->Object()->SetPosition(place);
            farAway->Object()->SetPosition(place + Vector3{0, 1, apart});  // neither hides
            her->isShoot = shoots;
            wanted.Watch();
            Run(1.1);  // it looks once a second
        }
        const std::optional<Vector3> place = wanted.ToSearch(3);
        return place && Vector3::Distance(*place, her->Object()->Position()) < 4;
    };
    EXPECT_FALSE(isSoughtAfter(10)) << "she has just landed";
    EXPECT_TRUE(isSoughtAfter(30));
    apart = 20;
    wanted.Meet(*her->Object()->Get<TargetableObject>(), false);
    EXPECT_TRUE(isSoughtAfter(2)) << "whoever only passes by gives her no fight";
    shoots = true;
    EXPECT_FALSE(isSoughtAfter(2));
    apart = 40;
    shoots = false;
    wanted.Meet(*her->Object()->Get<TargetableObject>(), false);
    EXPECT_FALSE(isSoughtAfter(10));
    EXPECT_TRUE(isSoughtAfter(40));

    me->Object()->SetPosition({0, 0, -45});
    EXPECT_TRUE(isSoughtAfter(1));
    RoomGame partner{lobby, "3"};
    partner.client->JoinRoom("square");
    partner.client->SetMyProperties({{"Partner", true}});
    partner.Create(3 << 16, "Player", {-35, 0, 5});
    EXPECT_FALSE(isSoughtAfter(2)) << "he is nearer to her";
    partner.Leave();
    EXPECT_TRUE(isSoughtAfter(1));
    EXPECT_FALSE(wanted.IsInCompany(her->Object()->Position()));
    apart = 20;
    EXPECT_FALSE(isSoughtAfter(1)) << "somebody is with her";
    EXPECT_TRUE(wanted.IsInCompany(her->Object()->Position())) << "and her shots draw nobody else";
}

// Her shots, with something between them, so that a partner only hears her.
struct HeardShots : OtherPlayersTests {
    HeardShots() {
        const Ref<SceneObject> wall = Make("Wall");
        wall->SetPosition({0, 2, 40});
        wall->Add<BoxCollider>()->SetSize({12, 4, 0.3f});
        me->Object()->SetPosition({0, 0, -15});
        WeaponData::Equip("Weapon_23");
        me->WeaponName("Weapon_23");
        me->Object()->Add<PartnerMind>()->temper.courage = 1;
    }
    float BringHimAsNearAs(int seconds) {
        float nearest = 60;  // he may have gone on since
        for (int i = 0; i < seconds; i++) {
            Tells({.position = {0, 0, 45}, .isShoot = i < 3}, Relay::Clock());
            Run(1);
            nearest = std::min(nearest, Vector3::Distance(me->Object()->Position(), {0, 0, 45}));
        }
        return nearest;
    }
};
TEST_F(HeardShots, DrawPartners) { EXPECT_LT(BringHimAsNearAs(18), 20); }
TEST_F(HeardShots, AtSomebodyWhoIsThereDrawNobodyElse) {
    const Ref<Target> foe = PlaceAt<Target>(48);
    foe->Object()->SetLayer(Layers::Find("Bot"));
    foe->Object()->Add<TargetableObject>()->center = {};
    Random::Seed(1);
    EXPECT_GT(BringHimAsNearAs(6), 30) << "else he has run half the way";
}

TEST_F(OtherPlayersTests, ShowNoWoundsWhileTheyAreSafe) {
    int wounds = 0;
    Events::onAddHitLabel.Add([&](const Vector3&, float, bool, bool) { wounds++; });
    const auto hit = [&] {
        her->Object()->GetBelow<DamageGetter>()->TakeDeflectDamage(5, Relay::LocalPlayer(), {}, "Weapon_23");
        return wounds;
    };
    Calls(annas, "Rebirth", {false});
    Run(0.2);
    EXPECT_EQ(hit(), 0);
    Run(PlayerHealth::GOD_DURATION_TEAM_MODE);
    EXPECT_EQ(hit(), 1);

    const Ref<BattleRoyaleController> match = Make()->Add<BattleRoyaleController>();
    EXPECT_EQ(hit(), 1) << "all wait for the others";
    match->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
    EXPECT_EQ(hit(), 2);
}

TEST_F(OtherPlayersTests, AreSeenInWhatTheyPutOn) {
    LoadPanelTables();
    const auto lookIn = [&](int suit, const std::string& skin) {
        anna.Say(Packed(ToRooms::ChangeMe, RelayProperties{{"Suits", suit}, {"Skin", skin}}));
        Calls(annas, "ChangeSkinRemote", {});
        RunFrames(2);
        return her->playerSuit->Object()->Get<::Model>()->Path();
    };
    EXPECT_EQ(lookIn(0, "skin9"), "skin9");
    EXPECT_EQ(lookIn(2, "skin9"), "tide") << "a suit covers the skin";
    EXPECT_EQ(lookIn(0, "Weapon_1"), "skin1") << "what others say may be anything";

    Calls(annas, "WearClones", {"Speedy", "None", "None", "None"});
    me->FallDown({});
    Calls(annas, "Death", {2, "Weapon_23", Vector3()});
    me->Object()->GetBelow<FollowKiller>()->killerTransform = her->Object();
    RunFrames(2);
    EXPECT_EQ(lookIn(2, ""), "tide") << "also before she has risen";
    EXPECT_EQ(her->Object()->Get<ArmorOnPlayer>()->CurSet().setHead, "Speedy");
    EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(OtherPlayersTests, AreSeenWithAnEmptyMagazineAndLookTheirWeaponOver) {
    LoadPanelTables();
    for (const auto& [weapon, part, way] : {std::tuple("Weapon_40", "Rocket", 0.28f), {"Weapon_1", "Slide", 0.05f}}) {
        Calls(annas, "WeaponName", {weapon});
        const auto placeWhen = [&](bool isEmpty) {
            Tells({.position = {0, 0, 5}, .isNoAmmo = isEmpty}, Relay::Clock());
            Run(0.5);
            return ObjectTrees::FindTransform(her->currWeapon->Object(), part)->LocalPosition().z;
        };
        const float loaded = placeWhen(false);
        EXPECT_NEAR(placeWhen(true), loaded - way, 0.001f) << part;
        EXPECT_NEAR(placeWhen(false), loaded, 0.001f) << part;
    }

    const Ref<Animator> animator = her->playerSuit->animator;
    const auto looksItOver = [&](float turns) {
        bool looks = false;
        for (int second = 0; second < 12; second++) {
            Tells({.position = {0, 0, 5}, .yaw = turns * float(second)}, Relay::Clock());
            Run(1);
            looks |= animator->State(animator->LayerOf("Hands")).starts_with("Inspect");
        }
        return looks;
    };
    EXPECT_FALSE(looksItOver(3)) << "who turns aims";
    EXPECT_TRUE(looksItOver(0));
}

TEST_F(OtherPlayersTests, AreSeenInWhatTheyHavePainted) {
    LoadPanelTables();
    const auto seenIn = [&](const std::string& skin) {
        EXPECT_TRUE(anna.Say(Packed(ToRooms::ChangeMe, RelayProperties{{"Skin", skin}})));
        Calls(annas, "ChangeSkinRemote", {});
        Run(5);  // nobody may change so often
        return her->playerSuit->Object()->Get<::Model>();
    };
    for (const std::string& skin : PaintedSkins()) {
        const Texture picture = seenIn(skin)->SharedMaterial().MainTexture();
        EXPECT_TRUE(TextureTexts::ConvertTextureToString(picture) == skin);
        EXPECT_EQ(seenIn("skin9")->Path(), "skin9");
        EXPECT_FALSE(seenIn("skin9")->SharedMaterial().MainTexture());
        EXPECT_EQ(seenIn(skin)->Path(), "painted");
        EXPECT_EQ(seenIn(skin)->SharedMaterial().MainTexture(), picture) << "it is read once";
    }
    EXPECT_EQ(seenIn(std::string(TextureTexts::LongestSkin, 'x'))->Path(), "painted")
        << "the rooms let the longest one pass";
}

TEST_F(OtherPlayersTests, TheSimpleVestHidesNoPaint) {
    LoadPanelTables();
    const std::string painted = PaintedSkins().at(0);
    const struct {
        const char* vest;
        std::string skin;
        int suit;
        bool isSeen;
    } cases[] = {
        {"Simple", painted, 0, false},
        {"Simple", "skin9", 0, true},
        {"Simple", painted, 2, true},
        {"Speedy", painted, 0, true},
    };
    for (const auto& [vest, skin, suit, isSeen] : cases) {
        anna.Say(Packed(ToRooms::ChangeMe, RelayProperties{{"Suits", suit}, {"Skin", skin}}));
        Calls(annas, "ChangeSkinRemote", {});
        Calls(annas, "WearClones", {"None", vest, "None", "None"});
        Run(5);  // nobody may change so often
        const auto models = her->playerSuit->Object()->GetAll<::Model>();
        const bool isDrawn = std::ranges::any_of(
            models, [&](const Ref<::Model>& model) { return model->Path() == std::string("Body_") + vest; });
        EXPECT_EQ(isDrawn, isSeen) << vest << " over " << skin.substr(0, 10) << " in suit " << suit;
        EXPECT_EQ(her->Object()->Get<ArmorOnPlayer>()->CurSet().setBody, vest) << "he wears it all the same";
    }
}

TEST_F(OtherPlayersTests, ReadWithWhichUpgradesTheyWereKilled) {
    LoadPanelTables();
    Copy("UI/Battle/Respawn");
    Battle::Begin(GameMode::TeamBattle);
    Make("Match")->Add<BattleController>();
    const auto read = [&] {
        Run(0.5);
        FollowKiller::onBegin(me->Object());  // as whom he has killed sees it
        return Scenes::Find("killer power")->Get<Label>()->Text() + ", " +
            Scenes::Find("killer armor")->Get<Label>()->Text();
    };
    const auto told = [](int power, int armor) {
        return Localization::Text("Power") + " " + std::to_string(power) + ", " + Localization::Text("0587") + " " +
            std::to_string(armor);
    };
    UserWeapons::Add("Weapon_1");
    UserArmors::Add("Body_Simple");
    ArmorController::Instance()->Wear({.setBody = "Simple"});
    ArmorController::Instance()->CalculateArmorBonus();
    me->WeaponName("Weapon_1");
    const int power = UserWeaponExt::GetDamagePerSecondForShop("Weapon_1", 0), armor = int(Life::Mine().mostArmor);
    EXPECT_EQ(read(), told(power, armor));
    for (int i = 0; i < 3; i++) EXPECT_TRUE(UserWeapons::Upgrade("Weapon_1") && UserArmors::Upgrade("Body_Simple"));
    EXPECT_GT(Life::Mine().mostArmor, armor);
    EXPECT_EQ(read(), told(UserWeaponExt::GetDamagePerSecondForShop("Weapon_1", 3), int(Life::Mine().mostArmor)));
    TakeErrors();  // the small world lacks places to begin at
}

// A painted picture is long: they hear of it once.
TEST_F(OtherPlayersTests, HearOfHisReturnInOrderAndOfANewLookOnce) {
    struct Listener : RoomGame {
        using RoomGame::RoomGame;
        std::vector<std::string> heard;
        void OnPlayerPropertiesChanged(const Player&, const RelayProperties& changes) override {
            for (const auto& [name, value] : changes.Values())
                if (name == "Suits" || name == "Skin") heard.push_back(name);
        }
    } cleo(lobby, "3");
    cleo.HearCalls(cleo.heard);
    cleo.client->JoinRoom("square");
    RunFrames(2);
    WeaponData::Instance().currentWeapons[2] = "Weapon_23";
    WeaponData::Instance().LastSlot = 2;
    const auto comesBack = [&] {
        me->GetDamage(10000, me->Owner()->ActorNumber(), "");
        RunFrames(2);
        cleo.heard.clear();
        Events::BroadcastString("Replay");
        RunFrames(2);
        Run(6);  // nobody can hurt him so soon
        return cleo.heard;
    };
    Run(6);
    UserSkinsCustom::AddSkin("skin5", UserSkinsCustom::DEFAULT_SKIN_DATA());
    UserSkinsCustom::Equip("skin5");
    EXPECT_THAT(
        comesBack(), testing::ElementsAre("Skin", "ChangeSkinRemote", "CorrectPosition", "Rebirth", "WeaponName"));
    EXPECT_THAT(comesBack(), testing::ElementsAre("CorrectPosition", "Rebirth", "WeaponName"));
}

TEST_F(OtherPlayersTests, AreNotSeenFromWithin) {
    std::vector<Ref<SceneObject>> walls;
    const auto build = [&](const Vector3& place, const Vector3& size) {
        walls.push_back(Make("Wall"));
        walls.back()->SetPosition(place);
        walls.back()->Add<BoxCollider>()->SetSize(size);
    };
    build({0, 2, 4.2f}, {10, 4, 0.5f});
    const Ref<::Model> lamp = her->playerSuit->Object()->Add<::Model>();
    lamp->tint.a = 0.2f;
    me->FallDown({});
    const Ref<FollowKiller> eyes = me->Object()->GetBelow<FollowKiller>();
    eyes->Begin({});
    EXPECT_TRUE(FollowKiller::HasNextPlayer());
    eyes->GetNextPlayer();
    ASSERT_EQ(eyes->killerTransform, her->Object());
    EXPECT_FALSE(FollowKiller::HasNextPlayer()) << "she is the only one";
    const auto shown = [&] { return her->playerSuit->Object()->GetBelow<::Model>()->tint.a; };
    Run(1);
    EXPECT_EQ(shown(), 1) << "where a wall is behind her the camera stands beside her";
    EXPECT_FALSE(Physics::Ray(eyes->Object()->Position(), eyes->Object()->Forward(), 2.5f, ShoulderView::Walls()))
        << "and doesn't look at it";
    build({0, 2, 5.8f}, {10, 4, 0.5f});
    for (const float side : {-0.8f, 0.8f}) build({side, 2, 5}, {0.5f, 4, 2});
    Run(1);
    EXPECT_EQ(shown(), 0) << "a closet leaves no room for the camera";
    for (const Ref<SceneObject>& wall : walls) wall->DestroyNow();
    Run(1);
    EXPECT_EQ(shown(), 1);
    EXPECT_EQ(lamp->tint.a, 0.2f) << "a faint light stays as faint as it was";
    build({0, -0.1f, 5}, {10, 0.2f, 10});
    const float height = eyes->Object()->Position().y;
    her->playerSuit->Object()->Parent()->SetLocalPosition({0, -0.5f, 0});
    RunFrames(1);
    EXPECT_NEAR(eyes->Object()->Position().y, height, 0.7f)
        << "her feet are in a step, and nobody looks from below the ground";
}

TEST_F(OtherPlayersTests, AreNamedOnTheIslandWhenAShotWouldHitThem) {
    const Ref<SceneObject> name = Make("Names")->Add<ChangeCameraNames>()->CreateName(VirtualPlayer(), her->Object());
    Battle::Begin(GameMode::BattleRoyale);
    const auto isNamed = [&] {
        Run(0.5);
        return name->Child("plate")->Get<Widget>()->Alpha() == 1;
    };
    EXPECT_FALSE(isNamed()) << "he holds nothing";
    me->WeaponName("Weapon_23");
    EXPECT_TRUE(isNamed());
    const Ref<SceneObject> leaves = Make("Leaves");
    leaves->SetPosition({0, 1, 0});
    leaves->Add<BoxCollider>()->SetSize({1, 2, 1});
    EXPECT_FALSE(isNamed());
}

// 6 m/s ahead, over a line with 100 to 130 ms of delay that loses every twentieth packet.
TEST_F(OtherPlayersTests, WalkSmoothlyOverABadLine) {
    struct Packet {
        double arrives, sentAt;
        PlayerState state;
    };
    std::deque<Packet> line;
    const double start = Relay::Clock();
    double next = start, slowest = 100, fastest = 0, farthest = 0;
    for (int count = 0; Relay::Clock() < start + 4;) {
        const double now = Relay::Clock();
        const float way = float(now - start) * 6;
        if (now >= next) {
            next += 1 / 15.;
            if (++count % 20 != 10)
                line.push_back({now + 0.1 + 0.03 * (count * 7 % 10) / 10, now,
                    {.position = {way, 0, 5}, .heading = {1, 0}, .speed = 6}});
        }
        while (!line.empty() && line[0].arrives <= now) {
            Tells(line[0].state, line[0].sentAt);
            line.pop_front();
        }
        const Vector3 before = her->Object()->Position();
        RunFrames(1);
        if (now < start + 1.5) continue;
        const double speed = Vector3::Distance(before, her->Object()->Position()) / 0.02;
        slowest = std::min(slowest, speed);
        fastest = std::max(fastest, speed);
        farthest = std::max(farthest, double(way - her->Object()->Position().x));
    }
    EXPECT_GT(slowest, 5);
    EXPECT_LT(fastest, 7);
    EXPECT_LT(farthest, 1.8) << "behind";
}

// She does what this machine's player does, as his game tells it 15 times a second.
TEST_F(OtherPlayersTests, AreHeardAsOftenAsTheyShoot) {
    for (const char* const weapon : {"Weapon_23", "Weapon_25", "Weapon_30", "Weapon_0", "Weapon_37", "Weapon_40"}) {
        Calls(annas, "WeaponName", {weapon});
        TakeInHand(weapon);
        const Sound* const shot = me->currWeapon->Controller()->ShootSound;
        int sounding = 0, heard = 0;
        double next = 0;
        for (int frame = 0; frame < 150; frame++) {
            me->trigger.isHeld = frame % 75 == 10;
            if (Relay::Clock() >= next) {
                PacketWriter his;
                static_cast<Streamed&>(*me->Object()->Get<PlayerStream>()).WriteState(his);
                PlayerState told = PacketReader(his.Bytes()).Take<PlayerState>();
                told.position = {0, 0, 5};
                Tells(told, Relay::Clock());
                next = Relay::Clock() + 1 / 15.;
            }
            RunFrames(1);
            const int now = int(std::ranges::count(Sounds::Now(), shot, &Sounds::Heard::sound));
            heard += std::max(0, now - std::exchange(sounding, now));
        }
        EXPECT_EQ(heard, 2 * 2) << weapon;
    }
}

TEST_F(OtherPlayersTests, DontShootWithTheNextWeaponWhatTheyShotWithTheOneBefore) {
    Calls(annas, "WeaponName", {"Weapon_23"});
    Run(1);
    Tells({.position = {0, 0, 5}}, Relay::Clock());
    Run(0.2);
    Tells({.position = {0, 0, 5}, .shots = 5}, Relay::Clock());
    Calls(annas, "WeaponName", {"Weapon_30"});
    TakeInHand("Weapon_30");
    const Sound* const shot = me->currWeapon->Controller()->ShootSound;
    int sounding = 0, heard = 0;
    for (int frame = 0; frame < 180; frame++) {
        RunFrames(1);
        const int now = int(std::ranges::count(Sounds::Now(), shot, &Sounds::Heard::sound));
        heard += std::max(0, now - std::exchange(sounding, now));
    }
    EXPECT_LE(heard, 1);
}

TEST_F(OtherPlayersTests, AreHurtOnTheirOwnMachine) {
    std::vector<std::string> heard;
    anna.client->Reaches([&](ToGame message, PacketReader& content) {
        if (message != ToGame::Called) return;
        content.Take<int32_t>();
        content.Take<int32_t>();
        PacketReader call(content.Take<std::string_view>());
        heard.push_back(call.Take<std::string>());
        if (heard.back() == "GetDamage") heard.back() += " " + call.Take<std::vector<Value>>()[1].Text();
    });
    me->WeaponName("Weapon_23");
    her->Object()->GetBelow<PlayerDamageGetter>()->TakeDeflectDamage(10, Relay::LocalPlayer(), {}, "Weapon_23");
    EXPECT_THAT(heard, testing::ElementsAre("WeaponName", "GetDamage 2"));

    // She says that another one shoots him, and what only he may say.
    Run(5);
    Calls(annas, "WeaponName", {"Weapon_23"});
    const float before = Life::Mine().Health() + Life::Mine().Armor();
    Calls(MyView(), "GetDamage", {20, 7, "Weapon_23"});
    EXPECT_FLOAT_EQ(Life::Mine().Health() + Life::Mine().Armor(), before - 20);
    Calls(MyView(), "Disarm", {});
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(me->currWeapon->IsArmed);

    heard.clear();
    for (int i = 0; i < 10; i++) Calls(MyView(), "GetDamage", {20, 7, "Weapon_23"});
    EXPECT_FALSE(me->dead()) << "they are one after the other";
    Run(1);
    EXPECT_TRUE(me->dead());
    EXPECT_THAT(heard, testing::Contains("Death"));
}

TEST_F(OtherPlayersTests, ShowWhatTheirOwnersDo) {
    std::string killed;
    Events::OnPlayerKill.Add([&](const auto& killer, const auto& target, const std::string&) {
        killed = killer->Id + " " + target->Nickname;
    });
    Calls(annas, "WeaponName", {"Weapon_23"});
    EXPECT_EQ(her->currWeapon->Object()->Parent(), her->playerSuit->wpn_right);
    EXPECT_FALSE(her->currWeapon->IsArmed) << "it is not in this player's hand";
    Calls(annas, "WearClones", {"Armor_1", "None", "None", "None"});
    EXPECT_EQ(her->Object()->Get<ArmorOnPlayer>()->CurSet().setHead, "Armor_1");

    Calls(annas, "Death", {2, "Weapon_23", Vector3(0, 0, 3)});
    EXPECT_EQ(killed, "2 Anna");
    EXPECT_TRUE(her->dead() && her->Object()->GetBelow<Ragdoll>()->IsLimp());
    Run(1);
    Calls(annas, "CorrectPosition", {Vector3(20, 0, 20), Vector3(0, 90, 0)});
    Calls(annas, "Rebirth", {false});
    RunFrames(2);
    EXPECT_FALSE(her->dead() || her->Object()->GetBelow<Ragdoll>()->IsLimp());
    EXPECT_NEAR(her->Object()->Position().x, 20, 0.1);
}

TEST_F(OtherPlayersTests, NewcomersAreToldHowHeIs) {
    me->Object()->Get<PlayerInit>()->WearArmor({"Armor_1", "None", "None", "None"});
    me->WeaponName("Weapon_1");
    me->WeaponName("Weapon_23");
    RoomGame cleo(lobby, "3");
    std::vector<std::string> heard;
    cleo.HearCalls(heard);
    cleo.client->JoinRoom("square");
    RunFrames(2);
    EXPECT_THAT(heard, testing::ElementsAre("CorrectPosition", "WearClones", "WeaponName")) << "the last of each";
}

TEST_F(OtherPlayersTests, AreWatchedByTheDeadAsLongAsTheyLike) {
    me->GetDamage(10000, Relay::LocalPlayer()->ActorNumber(), "");
    ASSERT_TRUE(me->dead());
    Run(130);
    EXPECT_TRUE(Relay::Room()) << "whoever looks on isn't idle";
}

// --- What flies
struct OthersShots : OtherPlayersTests {
    std::vector<std::string> heard;  // by Anna

    OthersShots() {
        GameData::Load(R"({"PlayerGuns":{
            "Weapon_37":{"Slot":"4","Damage":"50","Distance":"40","Spread":"0","Rapid":"0.3","AmmoClip":"1","AmmoMax":"20","AmmoAtStart":"14","model":"crossbow","kind":"Bow","projectile":"Arrow","throw":"22"},
            "Weapon_40":{"Slot":"5","Damage":"90","Distance":"50","Spread":"0","Rapid":"0.5","AmmoClip":"1","AmmoMax":"8","AmmoAtStart":"5","AreaDamage":"1","model":"launcher","kind":"RocketLauncher","projectile":"Rocket","throw":"8","blast":"4","LifeTime":"4"}},
            "Grenades":{"Weapon_266":{"Damage":"90","LifeTime":"45","model":"mine","kind":"Grenade","projectile":"MineGrenade","blast":"3"}},
            "Suits":{"Suits0":{"Name":"drifter"}}})");
        anna.client->Reaches([this](ToGame message, PacketReader& content) {
            content.Take<int32_t>();
            content.Take<int32_t>();
            if (message != ToGame::Created && message != ToGame::Called) return;
            if (message == ToGame::Created) content.Take<bool>();
            heard.push_back(PacketReader(content.Take<std::string_view>()).Take<std::string>());
        });
    }
    Ref<Whizzbang> SheSends(
        int number, const std::string& kind, const std::string& weapon, const Vector3& from, const Vector3& velocity) {
        const std::string what = Packed("Whizzbangs/" + kind, from, Quaternion(), std::vector<Value>{weapon, velocity});
        anna.Say(Packed(ToRooms::Create, annas + number, false, std::string_view(what)));
        for (const Ref<Whizzbang>& one : Scenes::FindAll<Whizzbang>())
            if (one->Object()->Get<NetworkView>()->id == annas + number) return one;
        return {};
    }
    void IShoot(const std::string& weapon) {
        me->WeaponName(weapon);
        Ammo::AddHalfAmmo(weapon);
        heard.clear();
        Shoot(0.02);
        Run(1);
    }
};

TEST_F(OthersShots, FlyAndBurstHereAndHurtOnlyFromTheirOwnersGame) {
    Run(5);
    const float before = Life::Mine().Health() + Life::Mine().Armor();
    const Ref<Whizzbang> rocket = SheSends(1, "Rocket", "Weapon_40", {-8, 1.6f, -5}, {16, 0, 0});
    ASSERT_TRUE(rocket);
    Run(0.25);
    EXPECT_NEAR(rocket->Object()->Position().x, -4, 0.5);
    Run(5);
    EXPECT_TRUE(rocket) << "she says when it ends";
    Calls(annas + 1, "Burst", {Vector3(0, 1.6f, -5)});
    anna.Say(Packed(ToRooms::Destroy, annas + 1));
    RunFrames(2);
    EXPECT_FALSE(rocket);
    EXPECT_EQ(Life::Mine().Health() + Life::Mine().Armor(), before);

    const Ref<Whizzbang> left = SheSends(2, "Rocket", "Weapon_40", {-8, 1.6f, 5}, {1, 0, 0});
    anna.client->LeaveRoom();
    RunFrames(2);
    EXPECT_FALSE(left);
}

TEST_F(OthersShots, AreToldWhomTheyMetAndHowTheyEnd) {
    IShoot("Weapon_40");
    EXPECT_THAT(heard, testing::ElementsAre("Whizzbangs/Rocket", "Burst", "GetDamage", "Reloading"));
    IShoot("Weapon_37");
    EXPECT_THAT(heard, testing::ElementsAre("Whizzbangs/Arrow", "StickTo", "GetDamage", "Reloading"));

    const Ref<Whizzbang> arrow = SheSends(1, "Arrow", "Weapon_37", {0, 1, 4}, {0, 0, -60});
    Calls(annas + 1, "StickTo", {Vector3(0, 0, 0.2f), Vector3(0, 180, 0), 2, "Body_Rotate"});
    EXPECT_TRUE(arrow->Object()->IsBelow(*me->Object()));
    EXPECT_FALSE(arrow->Object()->Get<::Model>()->IsEnabled()) << "he doesn't see himself";
}

TEST_F(OthersShots, AMineThatIsShotBurstsInItsOwnersGame) {
    const Ref<Whizzbang> mine = SheSends(1, "MineGrenade", "Weapon_266", {0, 1, 0}, {});
    Calls(annas + 1, "StickTo", {Vector3(0, 0, 0), Vector3(), 0, ""});
    heard.clear();
    mine->Object()->Get<DamageGetter>()->TakeDeflectDamage(5, Relay::LocalPlayer(), {}, "Weapon_37");
    EXPECT_THAT(heard, testing::ElementsAre("Boom"));
    Run(0.1);
    ASSERT_TRUE(mine);
    EXPECT_TRUE(mine->Object()->Child("Foe")->OwnActive() && !mine->Object()->Child("Friend")->OwnActive());
}

TEST_F(OthersShots, TheirCloudsAreSeenAndThinOutAtTheEnd) {
    const Ref<Whizzbang> broth = SheSends(1, "HealingGrenade", "Weapon_262", {0, 1, 4}, {});
    Effects::Clear();
    Calls(annas + 1, "StickTo", {Vector3(0, 0, 4), Vector3(), 0, ""});
    Run(2);
    EXPECT_GT(Effects::Count(), 30);
    broth->Object()->DestroyNow();
    Run(0.5);
    EXPECT_GT(Effects::Count(), 5);
    Run(5);
    EXPECT_EQ(Effects::Count(), 0);
}

// --- What is believed
struct OthersLies : OthersShots {
    OthersLies() {
        GameData::Load(R"({"PlayerGuns":{
            "Weapon_0":{"Slot":"2","Damage":"40","Distance":"2","model":"knife","kind":"Melee"},
            "Weapon_23":{"Slot":"3","Damage":"10\n12","Distance":"20","model":"rifle","kind":"Gun"},
            "Weapon_25":{"Slot":"3","Damage":"10","Distance":"20","model":"rifle","kind":"Gun"},
            "Weapon_40":{"Slot":"5","Damage":"90","Distance":"50","model":"launcher","kind":"RocketLauncher","projectile":"Rocket","throw":"8","blast":"4","LifeTime":"4"}},
            "Grenades":{"Weapon_266":{"Damage":"90","LifeTime":"45","model":"mine","kind":"Grenade","projectile":"MineGrenade","throw":"4","blast":"3"}},
            "Suits":{"Suits0":{"Name":"drifter"}}})");
        for (const char* const weapon : {"Weapon_0", "Weapon_23"}) Calls(annas, "WeaponName", {weapon});
        Run(6);  // he can be hurt
    }
    // By this hit of hers.
    float Suffers(float damage, const std::string& weapon) {
        Life::Mine().SetHealth(100);
        Life::Mine().SetArmor(0);
        Calls(MyView(), "GetDamage", {damage, 1, weapon});
        return 100 - Life::Mine().Health();
    }
    void SheIsAt(const Vector3& place) {
        for (int tenth = 0; tenth < 40; tenth++) {
            Tells({.position = place}, Relay::Clock());
            Run(0.1);
        }
    }
};

TEST_F(OthersLies, HurtNobody) {
    struct Hit {
        const char *what, *weapon;
        float damage;
        bool isBelieved;
    };
    const Hit cases[] = {
        {"with what she has in her hand", "Weapon_23", 12, true},
        {"with what she had before", "Weapon_0", 40, true},
        {"on the head, by a weapon with abilities", "Weapon_23", 30, true},
        {"that no weapon does", "Weapon_23", 1000, false},
        {"that heals, with a rifle", "Weapon_23", -10, false},
        {"with what she never had", "Weapon_25", 10, false},
        {"with a rocket that nobody sent off", "Weapon_40", 90, false},
        {"with what isn't there", "Bomb", 1, false},
        {"with nothing", "", 50, false},
        {"of the storm", "Storm", 50, false},
    };
    for (const Hit& hit : cases)
        EXPECT_EQ(Suffers(hit.damage, hit.weapon), hit.isBelieved ? hit.damage : 0) << hit.what;

    SheIsAt({0, 0, 60});
    EXPECT_EQ(Suffers(12, "Weapon_23"), 12) << "by chance, through a scope";
    EXPECT_EQ(Suffers(40, "Weapon_0"), 0) << "with a knife, from afar";
    SheIsAt({0, 0, 300});
    EXPECT_EQ(Suffers(12, "Weapon_23"), 0);

    RoomGame eve(lobby, "3");
    eve.client->JoinRoom("square");
    Life::Mine().SetHealth(100);
    eve.Call(MyView(), "GetDamage", {12, 1, "Weapon_23"});
    EXPECT_EQ(Life::Mine().Health(), 100) << "who has no figure takes no part";
}

struct OthersPace : OthersLies {
    int hits = 0;        // of hers, that hurt him
    float suffered = 0;  // by them

    OthersPace() {
        Events::onMyPlayerDamaged.Add([this](float damage) {
            hits++;
            suffered += damage;
            Life::Mine().SetHealth(100);
        });
        GameData::Load(R"({"PlayerGuns":{
            "Weapon_35":{"Slot":"4","Damage":"5","Rapid":"1","AmmoClip":"4","reload":"3","Distance":"70","model":"sniper","kind":"Gun"},
            "Weapon_30":{"Slot":"4","Damage":"5","Rapid":"0.8","AmmoClip":"6","reload":"2","Distance":"20","model":"shotgun","kind":"Shotgun","pellets":"8"},
            "Weapon_20":{"Slot":"3","Damage":"5","Rapid":"0.08","AmmoClip":"30","reload":"1.6","Distance":"20","model":"submachine-gun","kind":"Gun"}}})");
    }
};

TEST_F(OthersPace, IsThatOfTheirWeaponsWhateverTheySay) {
    for (const auto& [weapon, hitsOfShot, shots] :
        {std::tuple{"Weapon_35", 1, 8}, {"Weapon_30", 8, 14}, {"Weapon_20", 1, 115}}) {
        Calls(annas, "WeaponName", {weapon});
        Run(4);
        hits = 0;
        for (int tenth = 0; tenth < 140; tenth++) {
            for (int i = 0; i < 8; i++) Calls(MyView(), "GetDamage", {5, 1, weapon});
            if (tenth == 0) EXPECT_EQ(hits, hitsOfShot) << weapon << " at once";
            Run(0.1);
        }
        EXPECT_NEAR(hits, shots * hitsOfShot, std::max(1, shots / 10) * hitsOfShot) << weapon;
    }
}

// Each seventh shot is lost at first, and those behind it wait. Of so many none is lost for good.
TEST_F(OthersPace, IsBelievedOverABadLine) {
    for (const auto& [weapon, hitsOfShot] : {std::pair{"Weapon_35", 1}, {"Weapon_30", 8}, {"Weapon_20", 1}}) {
        Calls(annas, "WeaponName", {weapon});
        Run(4);
        std::deque<double> arrivals;
        double shot = 0;
        hits = 0;
        for (int i = 1; shot < 15; i++) {
            const double delay = i % 7 == 3 ? 0.5 : 0.1 + 0.01 * (i % 3);
            arrivals.push_back(std::max(arrivals.empty() ? 0 : arrivals.back(), shot + delay));
            shot += double(GameData::Number(weapon, "Rapid"));
            if (i % GameData::Whole(weapon, "AmmoClip") == 0) shot += double(GameData::Number(weapon, "reload"));
        }
        const int all = int(arrivals.size()) * hitsOfShot;
        for (double time = 0; !arrivals.empty(); time += 0.02) {
            for (; !arrivals.empty() && arrivals.front() <= time; arrivals.pop_front())
                for (int i = 0; i < hitsOfShot; i++) Calls(MyView(), "GetDamage", {5, 1, weapon});
            RunFrames(1);
        }
        Run(0.6);
        EXPECT_EQ(hits, all) << weapon;
    }
}

// She shoots at him for ten seconds in which his network is gone. Of
// that he suffers a magazine, and nobody takes the rest for a lie.
TEST_F(OthersPace, IsBelievedForSomeSecondsAfterAGapInTheNetwork) {
    Calls(annas, "WeaponName", {"Weapon_20"});
    SheIsAt({0, 0, 5});
    hits = 0;
    mine.LoseNetwork();
    for (int tenth = 0; tenth < 100; tenth++) {
        Calls(MyView(), "GetDamage", {5, 1, "Weapon_20"});
        Run(0.1);
    }
    std::vector<std::string> doubts;
    const int listening = Log::Listen([&](Log::Kind, const std::string& line) {
        if (line.find("isn't believed") != std::string::npos) doubts.push_back(line);
    });
    mine.FindNetwork();
    EXPECT_EQ(hits, 1);
    Run(4);
    Log::StopListening(listening);
    EXPECT_EQ(hits, GameData::Whole("Weapon_20", "AmmoClip"));
    EXPECT_THAT(doubts, testing::IsEmpty());
}

TEST_F(OthersPace, LeavesTheNextLifeAlone) {
    Calls(annas, "WeaponName", {"Weapon_35"});
    for (int i = 0; i < 3; i++) Calls(MyView(), "GetDamage", {5, 1, "Weapon_35"});
    me->Rebirth(false);
    hits = 0;
    for (int tenth = 0; tenth < 25; tenth++) {
        me->isShoot = true;  // so that he can be hurt
        Run(0.1);
    }
    EXPECT_EQ(hits, 0);
    TakeErrors();  // the small world lacks places to begin at
}

// It stands still most of all when it has just come into its first battle: then others are at once where they say.
TEST_F(OtherPlayersTests, AreBelievedWhenThisGameStoodStillAsItCame) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2100));
    Frame::Run(6);
    const Vector3 far{0, 0, 90};
    Tells({.position = far}, Relay::Clock());
    EXPECT_LT(Vector3::Distance(Witness::Of(her->Owner())->Place(), far), 1);
}

// Some weapons need no rounds after a kill, also after that of this player.
TEST_F(OthersLies, AreNoneAfterAKillThatLoadsTheirWeapon) {
    LoadPanelTables();
    GameData::Load(
        R"({"PlayerGuns":{"Weapon_35":{"Slot":"4","Damage":"5","Rapid":"0.1","AmmoClip":"4","reload":"4","Perk":"19","Distance":"70","model":"sniper","kind":"Gun"}}})");
    Calls(annas, "WeaponName", {"Weapon_35"});
    Run(6);  // the tables have held up this game
    Life::Mine().SetHealth(1);
    Life::Mine().SetArmor(0);
    Calls(MyView(), "GetDamage", {5, 1, "Weapon_35"});
    ASSERT_TRUE(Life::Mine().isOver);
    for (int i = 0; i < 10; i++)
        EXPECT_TRUE(Witness::Of(her->Owner())->HitsIn(*me->Object()->Get<Witness>(), 5, "Weapon_35")) << i;
}

// What somebody can do at most in ten seconds who says all that he can, at each moment, with the best of the island.
// The seconds are his own: they go on while this game is slow.
TEST_F(OthersPace, LetsNobodyDoMoreThanTheBestShot) {
    LoadPanelTables();
    const auto secondsOf = [](const std::function<void()>& deed) {
        const auto begun = std::chrono::steady_clock::now();
        deed();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count();
    };
    for (const auto& [weapon, most] : {std::pair{"BR_Weapon_35", 4500}, {"BR_Weapon_45", 3200}, {"BR_Weapon_15", 1600},
             {"BR_Weapon_25", 6200}, {"BR_Weapon_52", 1300}}) {
        Calls(annas, "WeaponName", {weapon});
        Run(4);
        suffered = 0;
        double seconds = 0;
        for (int tenth = 0; tenth < 100; tenth++) {
            seconds += secondsOf([&, weapon = weapon] {
                for (float damage = 400; damage > 5; damage *= 0.9f) Calls(MyView(), "GetDamage", {damage, 1, weapon});
            });
            seconds += std::max(0.1, secondsOf([] { Run(0.1); }));
        }
        EXPECT_LT(suffered, most * seconds / 10) << weapon;
    }
}

TEST_F(OthersLies, AreNoneWhenThisGameHasStoodStill) {
    SheIsAt({0, 0, 100});
    Tells({.position = {0, 0, 2}}, Relay::Clock());
    EXPECT_EQ(Suffers(40, "Weapon_0"), 0) << "nobody comes so far within a moment";
    std::this_thread::sleep_for(std::chrono::milliseconds(2100));
    EXPECT_EQ(Suffers(40, "Weapon_0"), 40);
}

TEST_F(OthersLies, LeaveTheDeadOnlyWhatTheyHadThrown) {
    SheSends(1, "MineGrenade", "Weapon_266", {0, 1, 4}, {0, 0, -10});
    SheSends(2, "Rocket", "Weapon_40", {0, 1, 200}, {0, 0, -10});
    Calls(annas, "Death", {0, "Storm", Vector3()});
    EXPECT_EQ(Suffers(12, "Weapon_23"), 0);
    EXPECT_EQ(Suffers(90, "Weapon_40"), 0) << "she wasn't where it came from";
    EXPECT_EQ(Suffers(50, ""), 50) << "her armor bursts";
    EXPECT_EQ(Suffers(50, ""), 0);
    Run(20);
    EXPECT_EQ(Suffers(90, "Weapon_266"), 90);
    int hits = 1;
    for (; hits < 100 && Suffers(90, "Weapon_266") > 0; hits++) continue;
    EXPECT_LT(hits, 5) << "of one mine";
}

TEST_F(OthersLies, LeaveTheDeadTheKillsOfWhatTheyHadThrown) {
    std::string killer;
    PlayerHealth::onDeath.Add([&](const PlayerHealth::Participant& by, const auto&, const std::string&) {
        killer = by ? by->Nickname : "nobody";
    });
    SheSends(1, "MineGrenade", "Weapon_266", {0, 1, 4}, {0, 0, -10});
    Calls(annas, "Death", {0, "Storm", Vector3()});
    her->Object()->SetActive(false);  // as on the island, after a while
    Life::Mine().SetHealth(1);
    Life::Mine().SetArmor(0);
    Calls(MyView(), "GetDamage", {90, 1, "Weapon_266"});
    EXPECT_EQ(killer, "Anna");
}

TEST_F(OthersLies, ShootFromNowhereElseWhenNobodyKnowsWhereSheIs) {
    for (int i = 0; i < 3; i++) SheIsAt({0, 0, 300});
    Run(10);
    SheSends(2, "Rocket", "Weapon_40", {0, 1, 4}, {0, 0, -5});
    EXPECT_EQ(Suffers(90, "Weapon_40"), 0);
}

TEST_F(OthersLies, CoverNobodysEyes) {
    GameData::Load(
        R"({"Grenades":{"Weapon_265":{"LifeTime":"2","model":"mine","kind":"Grenade","projectile":"CannonGrenade","splinters":"14"}}})");
    const auto flying = [] { return Scenes::FindAll<Whizzbang>().size(); };
    const Ref<Whizzbang> arrow = SheSends(1, "Arrow", "Weapon_37", {0, 1, 4}, {0, 0, -1});
    Calls(annas + 1, "StickTo", {Vector3(0, 0, 0.8f), Vector3(), 2, "Eyes"});
    EXPECT_FALSE(arrow->Object()->IsBelow(*me->Object())) << "nothing can hit them";
    SheSends(2, "CannonGrenade", "Weapon_265", {0, 1, 4}, {});
    for (int i = 0; i < 20; i++) Calls(annas + 2, "Scatter", {Vector3(0, 30, 0), Vector3::Up});
    EXPECT_LE(flying(), 16u) << "it bursts once";
    Run(30);
    EXPECT_EQ(flying(), 0u) << "she never says how they end";
    TakeErrors();
}

TEST_F(OthersLies, LetHimSayNoMoreThanHeMay) {
    Battle::Begin(GameMode::BattleRoyale);
    Make("Match")->Add<BattleController>();
    RunFrames(3);
    BattleRoyaleController::instance->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
    for (int i = 0; i < 1000; i++) {  // what the rooms refuse of his game fails this test
        Life::Mine().SetHealth(100);
        Calls(MyView(), "GetDamage", {1, 1, "Weapon_23"});
        Calls(annas, "Death", {2, "Weapon_23", Vector3()});
        Calls(annas, "Rebirth", {false});
        RunFrames(1);
    }
    EXPECT_GT(Relay::LocalPlayer()->Properties().Get<int>("Kills"), 1);
    EXPECT_TRUE(Relay::LocalPlayer()->Properties().Get<int>("HP"));
    TakeErrors();
}

// Whoever runs the rooms may say anything too.
TEST_F(OthersLies, TakeNobodyHisOwnFigure) {
    const auto say = [&](const std::string& packet) { mine.client->Receive(packet); };
    say(Packed(ToGame::Destroyed, int32_t(MyView())));
    say(Packed(ToGame::Created, int32_t(2), int32_t(MyView() + 1), false,
        std::string_view(Packed(std::string("Player"), Vector3(), Quaternion(), std::vector<Value>()))));
    for (const int nobody : {2, 99})
        say(Packed(ToGame::Called, int32_t(nobody), int32_t(MyView()),
            std::string_view(Packed("GetDamage", std::vector<Value>{1000, 1, ""}))));
    RunFrames(3);
    ASSERT_TRUE(me);
    EXPECT_FALSE(me->dead());
    EXPECT_EQ(Life::Mine().body, me->Object());
    TakeErrors();
}

// --- What one reads of them
struct OthersNews : OtherPlayersTests {
    OthersNews() {
        Battle::Begin(GameMode::BattleRoyale);
        Write("Test/Chat.xml",
            R"(<object><NetworkView id="998" calls="IncomingMessage"/><AppChatSendingController/></object>)");
        Copy("Test/Chat");
        Copy("Interface/battle");
        RunFrames(2);
    }
    static std::vector<std::string> Lines() {
        std::vector<std::string> lines;
        for (const char* const list : {"news", "messages"})
            for (const Ref<SceneObject>& line : Scenes::Find(list)->Children()) {
                if (!line->IsActive()) continue;
                lines.emplace_back();
                for (const Ref<Label>& label : line->GetAllBelow<Label>())
                    if (label->IsActive()) lines.back() += (lines.back().empty() ? "" : " ") + label->ShownText();
            }
        return lines;
    }
};

TEST_F(OthersNews, TellWhoHasDiedOfWhat) {
    Relay::LocalPlayer()->nickname = "Ben";
    Calls(annas, "Death", {2, "Weapon_23", Vector3()});
    Calls(annas, "Rebirth", {false});
    Calls(annas, "Death", {0, "Storm", Vector3()});
    Calls(annas, "Rebirth", {false});
    Calls(annas, "Death", {0, "", Vector3()});
    RunFrames(1);
    EXPECT_THAT(Lines(), testing::ElementsAre("Ben Anna", "Anna " + Localization::Text("StormKiller")))
        << "who was dead before is no news";
    Run(9);
    EXPECT_THAT(Lines(), testing::IsEmpty());
}

TEST_F(OthersNews, TellWhoHasLeftButNotThatTheWinnerGoesHome) {
    const Relay::Player leaves = Relay::FindPlayer(1);
    Events::OnPlayerDisonnected(leaves);
    RunFrames(1);
    EXPECT_THAT(Lines(), testing::ElementsAre("Anna " + Localization::Text("LeftKiller")));
    Run(9);
    Relay::LocalPlayer()->SetProperties({{"Defeated", true}});
    RunFrames(1);
    Events::OnPlayerDisonnected(leaves);
    RunFrames(1);
    EXPECT_THAT(Lines(), testing::IsEmpty());
}

TEST_F(OthersNews, AreMessagesAsTheyWereWritten) {
    Relay::FindPlayer(1)->nickname = "[e2553b]\nA";
    RunFrames(1);
    Calls(998, "IncomingMessage", {"[4fddbb]hi\n"});
    Calls(998, "IncomingMessage", {" \n"});
    Run(3);
    RunFrames(1);
    EXPECT_THAT(Lines(), testing::ElementsAre("[e2553b] A: [4fddbb]hi"));
}

TEST_F(OthersNews, WhatThePlayerWritesTooFastWaitsForItsTurn) {
    std::vector<std::string> written;
    AppChatSendingController::onMessage.Add([&](const auto&, const std::string& text) { written.push_back(text); });
    for (const char* const message : {"one", " ", "two", "three"})
        AppChatSendingController::Instance->Broadcast(message);
    EXPECT_THAT(written, testing::ElementsAre("one"));
    Run(2.5);
    EXPECT_THAT(written, testing::ElementsAre("one", "two"));
    Run(2);
    EXPECT_EQ(written.size(), 3u);
}

TEST_F(OthersNews, NobodyCoversTheScreenWithMessages) {
    std::vector<std::string> written;
    AppChatSendingController::onMessage.Add([&](const auto&, const std::string& text) { written.push_back(text); });
    const std::string longest = std::string(149, 'w') + "\u0436";
    for (int i = 0; i < 12; i++) Calls(998, "IncomingMessage", {longest + "\u0436"});
    EXPECT_THAT(written, testing::Each(longest));
    EXPECT_LE(written.size(), 3u) << "the rest came too fast";
    Run(9);
    Calls(998, "IncomingMessage", {"one word"});
    for (int i = 0; i < 3; i++) {
        Run(2);
        Calls(998, "IncomingMessage", {longest});
    }
    RunFrames(1);
    ASSERT_FALSE(Lines().empty());
    std::string last = Lines().back();
    std::erase(last, '\n');
    EXPECT_EQ(last, "Anna:" + longest) << "it is read to its end";
    EXPECT_LE(Scenes::Find("messages")->Get<Widget>()->Height(), 228);

    Calls(annas, "Death", {0, "Storm", Vector3()});
    RunFrames(1);
    EXPECT_EQ(Lines().front(), "Anna " + Localization::Text("StormKiller")) << "deaths have a place of their own";
}
