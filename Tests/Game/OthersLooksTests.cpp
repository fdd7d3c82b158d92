/*
 * Tests what can be seen of another player, and what the player sees once he is killed. Anna's
 * changes of skin and suit come in two steps: her properties go to the rooms, then a remote call
 * makes her figure take them up, and the tests look at its models and textures. Later tests turn
 * to FollowKiller, which shows the killer's power and armor and moves the camera around whom it
 * follows, and to the name plates of others.
 */
#include <gmock/gmock.h>

#include "ArmorController.h"
#include "ArmorOnPlayer.h"
#include "Battle.h"
#include "BattleController.h"
#include "BlueprintController.h"
#include "ChangeCameraNames.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "FollowKiller.h"
#include "GameMode.h"
#include "Life.h"
#include "ObjectTrees.h"
#include "OtherPlayers.h"
#include "PlayerSuit.h"
#include "Tests/PaintedSkins.h"
#include "Tools/Panels/PanelTables.h"
#include "UserArmors.h"
#include "UserWeaponExt.h"
#include "UserWeapons.h"
#include "Weapon.h"

TEST_F(OtherPlayersTests, AreSeenInWhatTheyPutOn) {
    LoadPanelTables();
    const auto lookIn = [&](int suit, const std::string& skin) {
        // The properties must be there before the call, which carries no arguments of its own.
        anna.Say(Packed(ToRooms::ChangeMe, RelayProperties{{"Suits", suit}, {"Skin", skin}}));
        Calls(annas, "ChangeSkinRemote", {});
        RunFrames(2);
        return her->playerSuit->Object()->Get<::Model>()->Path();
    };
    EXPECT_EQ(lookIn(0, "skin9"), "skin9");
    EXPECT_EQ(lookIn(2, "skin9"), "tide") << "a suit covers the skin";
    EXPECT_EQ(lookIn(0, "Weapon_1"), "skin1") << "what others say may be anything";

    Calls(annas, "WearClones", {"Speedy", "None", "None", "None"});
    // He lies dead and his camera follows her while she dies too and changes her suit. That must
    // raise no error.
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
    // An empty weapon shows its part moved back along z, the Rocket by 0.28 and the Slide by 0.05,
    // and a loaded one has it where it was.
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
            // With turns at 3 the yaw goes from 0 to 33 over the twelve reports, and so little is
            // enough to keep her from looking her weapon over. One look in any second counts.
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
        // A painted skin is the picture itself as text, so turning the texture back has to give
        // the very same string.
        const Texture picture = seenIn(skin)->SharedMaterial().MainTexture();
        EXPECT_TRUE(TextureTexts::ConvertTextureToString(picture) == skin);
        EXPECT_EQ(seenIn("skin9")->Path(), "skin9");
        // The plain skin must leave no painted texture behind, and the painted one must then come
        // back as the same texture, not as a second one made from the text.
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
    // The simple vest is left out just where it would cover paint that can be seen. In suit 2 the
    // paint is hidden anyway, so the vest is drawn, and a vest of another kind is drawn over paint
    // too.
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
    // He stands in for his own killer here. The half second gives his new values time to get into
    // his properties before the labels are filled from them.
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
    // The armor is upgraded only if the weapon was, so three rounds bring both to 3, the grade
    // asked for below. The next check needs Upgrade itself to raise mostArmor, as
    // CalculateArmorBonus isn't called again.
    for (int i = 0; i < 3; i++) EXPECT_TRUE(UserWeapons::Upgrade("Weapon_1") && UserArmors::Upgrade("Body_Simple"));
    EXPECT_GT(Life::Mine().mostArmor, armor);
    EXPECT_EQ(read(), told(UserWeaponExt::GetDamagePerSecondForShop("Weapon_1", 3), int(Life::Mine().mostArmor)));
    TakeErrors();  // the small world lacks places to begin at
}

// Heavy weapons too, which count less there.
TEST_F(OtherPlayersTests, ReadThePowerThatTheBlueprintSays) {
    LoadPanelTables();
    Battle::Begin(GameMode::TeamBattle);
    Make("Match")->Add<BattleController>();
    for (const char* const weapon : {"BR_Weapon_11", "BR_Weapon_51", "BR_Weapon_55"}) {
        me->WeaponName(weapon);
        // The property has to follow the new weapon by itself within this half second.
        Run(0.5);
        EXPECT_EQ(me->Owner()->Properties().Get<int>("Power"), BlueprintController::Instance().Find(weapon)->Power())
            << weapon;
    }
    TakeErrors();  // the small world lacks places to begin at
}

TEST_F(OtherPlayersTests, AreNotSeenFromWithin) {
    std::vector<Ref<SceneObject>> walls;
    const auto build = [&](const Vector3& place, const Vector3& size) {
        walls.push_back(Make("Wall"));
        walls.back()->SetPosition(place);
        walls.back()->Add<BoxCollider>()->SetSize(size);
    };
    build({0, 2, 4.2f}, {10, 4, 0.5f});
    // A second model with a faint tint of its own: hiding and showing the figure must give it 0.2
    // back and not 1.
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
    // Together with the first wall these close her in: what is left is from z 4.45 to 5.55 and
    // from x -0.55 to 0.55, 1.1 each way.
    build({0, 2, 5.8f}, {10, 4, 0.5f});
    for (const float side : {-0.8f, 0.8f}) build({side, 2, 5}, {0.5f, 4, 2});
    Run(1);
    EXPECT_EQ(shown(), 0) << "a closet leaves no room for the camera";
    for (const Ref<SceneObject>& wall : walls) wall->DestroyNow();
    Run(1);
    EXPECT_EQ(shown(), 1);
    EXPECT_EQ(lamp->tint.a, 0.2f) << "a faint light stays as faint as it was";
    // The top of this floor is at y 0. The figure then sinks by 0.5, and the height of the camera
    // may differ by 0.7 at most.
    build({0, -0.1f, 5}, {10, 0.2f, 10});
    const float height = eyes->Object()->Position().y;
    her->playerSuit->Object()->Parent()->SetLocalPosition({0, -0.5f, 0});
    RunFrames(1);
    EXPECT_NEAR(eyes->Object()->Position().y, height, 0.7f)
        << "her feet are in a step, and nobody looks from below the ground";
}

TEST_F(OtherPlayersTests, AreNamedOnTheIslandWhenAShotWouldHitThem) {
    const Ref<SceneObject> name =
        Make("Names")->Add<ChangeCameraNames>()->CreateName(std::make_shared<VirtualPlayer>(), her->Object());
    Battle::Begin(GameMode::BattleRoyale);
    // The plate counts as shown at full alpha only, with half a second for it to change.
    const auto isNamed = [&] {
        Run(0.5);
        return name->Child("plate")->Get<Widget>()->Alpha() == 1;
    };
    EXPECT_FALSE(isNamed()) << "he holds nothing";
    me->WeaponName("Weapon_23");
    EXPECT_TRUE(isNamed());
    // The box reaches from the ground to y 2 around the origin. He still holds the rifle, so the
    // plate goes because of what is in the way.
    const Ref<SceneObject> leaves = Make("Leaves");
    leaves->SetPosition({0, 1, 0});
    leaves->Add<BoxCollider>()->SetSize({1, 2, 1});
    EXPECT_FALSE(isNamed());
}
