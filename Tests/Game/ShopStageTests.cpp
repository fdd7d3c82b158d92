/*
 * Opens the shop in a small world and checks its stage: that the chosen item is seen whole, that
 * the eye keeps to its place, and that things turn under the hand. Staged opens the menu with a
 * camera and a MenuController, and the tests then press buttons by calling onClick of objects
 * found by name. The rest deals with the offers of armor sets and with the figure that tries
 * things on. Much of the state is static, such as UserData and the suits, so tests set level and
 * coins before they buy.
 */
#include <set>

#include "ArmorController.h"
#include "ArmorSetOffer.h"
#include "Battle.h"
#include "ConfigLoader.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/Widget.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Program/Screen.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "HeldWeapon.h"
#include "MenuController.h"
#include "MenuType.h"
#include "PlayerSuit.h"
#include "PrizeType.h"
#include "ShopController.h"
#include "Tools/Panels/PanelTables.h"
#include "UserArmors.h"
#include "UserData.h"
#include "UserSuits.h"
#include "UserWeapons.h"
#include "WeaponData.h"

// The camera and the MenuController have to exist before the menu is opened, and one frame then
// lets it settle.
struct Staged : LoggedInWorld {
    Staged() {
        LoadPanelTables();
        ArmorController::LoadArmorList();
        UserData::Level = 30;
        SceneObject::Make("Eyes")->Add<Camera>()->main = true;
        SceneObject::Make("Menus")->Add<MenuController>();
        MenuEvents::OpenMenuEvent(MenuType::Shop);
        RunFrames(1);
    }
    // Places at its rims, or its joints where it has some.
    static std::vector<Vector3> RimsOf(const Model& model) {
        std::vector<Vector3> rims;
        for (const Pose& part : model.PartPoses()) rims.push_back(part.position);
        // With joints, the first pose is left out and the others stand for the shape. A model with
        // a single part gives the eight corners of each batch instead, moved by the pose of that
        // part.
        if (rims.size() > 1) return {rims.begin() + 1, rims.end()};
        for (const ModelData::Batch& batch : model.Data()->batches)
            for (const float x : {batch.lowest.x, batch.highest.x})
                for (const float y : {batch.lowest.y, batch.highest.y})
                    for (const float z : {batch.lowest.z, batch.highest.z})
                        rims.push_back(model.PartPoses()[0].Point({x, y, z}));
        return rims;
    }
};

// Every point of the chosen model, projected to the screen, must fall inside the stage. Each of
// the four screens is tried with all items, as the room beside and below the stage changes with
// the proportions.
TEST_F(Staged, WhatIsChosenIsSeenWhole) {
    const std::tuple<const char*, const char*, const char*> shown[] = {
        {"BattleRoyal", "Fliers", "Flier_0"},
        {"BattleRoyal", "Fliers", "Flier_3"},
        {"GunSets", "2", "Whitewash2"},
        {"Hero", "1", "skin9"},
        {"Guns", "3", "Weapon_21"},
        {"Armor", "Head", "Head_Speedy"},
        {"Armor", "Legs", "Legs_Speedy"},
        {"Consumable", "5", "Weapon_260"},
    };
    for (const auto& [width, height] : {std::pair{1280, 720}, {960, 720}, {1600, 720}, {540, 960}}) {
        Screen::SetSize(width, height);
        for (const auto& [category, page, key] : shown) {
            SCOPED_TRACE(key + (" at " + std::to_string(width)));
            ShopController::instance->OpenShop(category, page);
            Scenes::Find(key)->Get<Button>()->onClick();
            Run(1.5f);
            const Ref<Widget> stage = Scenes::Find("stage")->Get<Widget>();
            const InterfaceRoot& screen = InterfaceRoot::Above(*stage->Object());
            // Corner 0 is the lower left one and 2 the upper right. Both are turned into pixels,
            // to be comparable with what the camera gives.
            const auto cornerOf = [&](const Widget& widget, int corner) {
                return screen.ToPixels(widget.WorldCorners()[size_t(corner)]);
            };
            const Vector2 lower = cornerOf(*stage, 0), upper = cornerOf(*stage, 2);
            // Below the stage; what is shown may also stand beside it
            const Widget& text = *stage->bottom.target->Get<Widget>();
            // Exactly one model has to match; without the count a model that never appeared would
            // pass, as no point of it would be checked.
            int found = 0;
            for (const Ref<Model>& model : Scenes::Find("Turntable")->GetAllBelow<Model>()) {
                if (model->Path() != key) continue;
                found++;
                for (const Vector3& rim : RimsOf(*model)) {
                    const Vector3 seen = Camera::Main()->ToScreen(rim);
                    // Above the lower edge of the stage a point may go as far as the right edge of
                    // the stage. Below that edge the text begins, so it has to stay left of the
                    // text.
                    const float right = seen.y > lower.y ? upper.x : cornerOf(text, 0).x;
                    const float low = std::min(lower.y, cornerOf(text, 0).y);
                    EXPECT_TRUE(seen.x > lower.x && seen.x < right && seen.y > low && seen.y < upper.y)
                        << PrintText(seen) << right;
                }
            }
            EXPECT_EQ(found, 1);
        }
    }
}

// Where much is said of it, it is small and high on the screen. An eye below the floor would see nothing in the rest.
TEST_F(Staged, ItsEyeStaysAboveTheFloor) {
    Screen::SetSize(960, 720);
    UserWeapons::Add("Weapon_35");
    ShopController::instance->OpenShop("Guns", "4");
    Scenes::Find("Weapon_35")->Get<Button>()->onClick();
    // Tried with the item alone and with its description, as the stage gives it a different size
    // and height. The eye must stay 0.3 above the turntable in both.
    for (const bool isAlone : {true, false}) {
        Scenes::FindFirst<ShopStage>()->SetAlone(isAlone);
        Run(1.5f);
        EXPECT_GE(Camera::Main()->Object()->Position().y, Scenes::Find("Turntable")->Position().y + 0.3f) << isAlone;
    }
}

// A stage without width gives no proportions to compute a distance from, so the eye keeps its last
// position exactly.
TEST_F(Staged, ItsEyeStaysWhereThereIsNoRoom) {
    Run(1);
    const Ref<SceneObject> eye = Camera::Main()->Object();
    const Vector3 before = eye->Position();
    const Ref<Widget> stage = Scenes::Find("stage")->Get<Widget>();
    stage->SetWidth(Length::Fixed(0));
    // Cleared as well, or the anchors at both sides would stretch the stage in spite of the fixed
    // width.
    stage->left = stage->right = {};
    Run(1);
    ASSERT_EQ(stage->LocalSize().x, 0);
    EXPECT_EQ(eye->Position(), before);
}

TEST_F(Staged, TurnsWithTheHandAndRunsOut) {
    const Ref<UiOnPressRotator> turned = Make("Thing")->Add<UiOnPressRotator>();
    TouchNotices& hand = *turned;
    // One drag in each frame, so that the speed of the hand can be told from the frames.
    const auto drag = [&](Vector2 units, int frames) {
        for (int i = 0; i < frames; i++) {
            hand.OnDrag(units);
            RunFrames(1);
        }
    };
    hand.OnPress(true);
    drag({10, 0}, 10);
    // Ten drags of 10 units are 100 units and turn it by 60 degrees, or 0.6 for a unit. A drag to
    // the right turns it the negative way.
    EXPECT_NEAR(turned->Yaw(), -60, 0.1f);
    hand.OnPress(false);
    Run(3);
    const float end = turned->Yaw();
    // It must gain more than 20 degrees after the release, but less than 90, and be at rest after
    // three seconds.
    EXPECT_LT(end, -80) << "it goes on by itself";
    EXPECT_GT(end, -150);
    hand.OnPress(true);
    drag({0, -100}, 8);
    // The hand has moved 800 units, far more than the 60 degrees at which the tilt ends.
    EXPECT_EQ(turned->Pitch(), 60);
    // Thirty frames without movement use up the speed, so that nothing is left to go on with after
    // the release.
    drag({}, 30);
    hand.OnPress(false);
    Run(1);
    EXPECT_NEAR(turned->Yaw(), end, 0.1f) << "the hand rested before it let go";
    // The goal is 380 degrees from where it rests. Yaw has to read the goal itself and not the
    // same direction one turn lower, and the tilt goes back to zero on the way.
    turned->Begin(360 + end + 20, 0);
    Run(1.2f);
    EXPECT_NEAR(turned->Yaw(), 360 + end + 20, 0.5f);
    EXPECT_NEAR(turned->Pitch(), 0, 0.5f);
}

// The finger that came first holds the thing. A second one moves 80 pixels without any effect,
// while 20 pixels of the first one turn it.
TEST_F(Staged, IsTurnedByOneFingerAtATime) {
    const Ref<SceneObject> stage = Scenes::Find("stage");
    const auto corners = stage->Get<Widget>()->WorldCorners();
    const Vector2 middle = InterfaceRoot::Above(*stage).ToPixels((corners[0] + corners[2]) * 0.5f);
    // x counts from the middle of the stage and not from the last place of the finger.
    const auto yawAfter = [&](int finger, TouchPhase phase, float x) {
        InputFeed::MoveFinger(finger, phase, middle + Vector2{x, 0});
        RunFrames(2);
        return stage->Get<UiOnPressRotator>()->Yaw();
    };
    Run(2);
    const float begin = yawAfter(1, TouchPhase::Began, 0);
    yawAfter(2, TouchPhase::Began, 0);
    EXPECT_EQ(yawAfter(2, TouchPhase::Moved, 80), begin);
    EXPECT_LT(yawAfter(1, TouchPhase::Moved, 20), begin);
    yawAfter(1, TouchPhase::Ended, 20);
    // Lets the turn given by the first finger run out, so that it isn't mistaken for the work of
    // the second.
    Run(3);
    const float end = yawAfter(2, TouchPhase::Moved, 0);
    yawAfter(2, TouchPhase::Ended, 0);
    EXPECT_NEAR(yawAfter(3, TouchPhase::Began, 0), end, 0.1f) << "nothing has gathered meanwhile";
}

// The offer covers the three pieces that are missing beside the head, costs the sum of their
// prices and needs the highest of their levels. It has to bring all three or leave both pieces and
// coins untouched.
TEST_F(Staged, TheRestOfASetIsSoldAtOnceOrNotAtAll) {
    Battle::Begin(GameMode::Arena);  // what he puts on waits, and no server need know him
    UserArmors::Add("Head_Bear");
    const ArmorSetOffer offer("Bear");
    int price = 0, level = 0;
    for (const char* const key : {"Body_Bear", "Arms_Bear", "Legs_Bear"}) {
        const ShopItem piece(PrizeType::ARMOR, key);
        price += piece.price.Value;
        level = std::max(level, piece.OpenLevel);
    }
    EXPECT_EQ(offer.GetAllSetPrice().Value, price);
    // Sets both conditions anew, so each refusal below has one cause: one level too few with the
    // full price, then the right level with one coin too few.
    const auto buyWith = [&](int playerLevel, int coins) {
        UserData::Level = playerLevel;
        UserData::Coins = coins;
        return offer.Buy();
    };
    EXPECT_FALSE(buyWith(level - 1, price)) << "a piece waits for a level";
    EXPECT_FALSE(buyWith(level, price - 1));
    EXPECT_EQ(offer.Missing().size(), 3u);
    EXPECT_EQ(UserData::Coins, price - 1);
    // Five coins more than the price show that it is paid once: the second press must fail and
    // leave those 5.
    EXPECT_TRUE(buyWith(level, price + 5));
    EXPECT_FALSE(offer.Buy()) << "pressed twice";
    EXPECT_EQ(UserData::Coins, 5);
    EXPECT_TRUE(ArmorController::Instance()->ArmorChanged()) << "he wears it";

    Battle::End();  // now each piece fails when it is put on, as nobody is signed in
    const ArmorSetOffer other("Speedy");
    UserData::Level = 30;
    UserData::Coins = 5000;
    EXPECT_TRUE(other.Buy());
    EXPECT_TRUE(other.Missing().empty()) << "he has paid for all of it";
    // The errors of the failed fitting are expected, and here they are taken away. They must not
    // undo the purchase.
    EXPECT_FALSE(TakeErrors().empty());
}

// Level and coins are enough from the beginning, and only the setting for winter items changes
// between the two attempts. The refusal must cost nothing.
TEST_F(Staged, TheRestOfASetOfASeasonIsOnlySoldInIt) {
    Battle::Begin(GameMode::Arena);
    UserArmors::Add("Head_Santa");
    UserData::Level = 30;
    UserData::Coins = 5000;
    EXPECT_FALSE(ArmorSetOffer("Santa").Buy());
    EXPECT_EQ(UserData::Coins, 5000);
    ConfigLoader::ConfigData["EnableWinterItemsAndroid"] = "1";
    EXPECT_TRUE(ArmorSetOffer("Santa").Buy());
}

// The look is first shown on the weapon of rank 3. Two steps up reach rank 5, where the arrow is
// disabled, and four steps down reach rank 1, which makes five different names in all.
TEST_F(Staged, TheArrowsTellOnWhichWeaponALookIsSeen) {
    ShopController::instance->OpenShop("GunSets", "");
    Scenes::Find("Garland2")->Get<Button>()->onClick();
    const auto press = [](const char* name) { Scenes::Find(name)->Get<Button>()->onClick(); };
    const auto named = [] { return Scenes::Find("gun name")->Get<Label>()->Text(); };
    // A set, because ranks 4 and 3 are passed a second time on the way down and must not count
    // twice.
    std::set<std::string> names{named()};
    for (int i = 0; i < 2; i++) {
        press("higher rank");
        names.insert(named());
    }
    EXPECT_EQ(Scenes::Find("gun rank")->Get<Sprite>()->Picture(), "rank 5");
    EXPECT_EQ(Scenes::Find("higher rank")->Get<Button>()->State(), ButtonState::Disabled);
    for (int i = 0; i < 4; i++) {
        press("lower rank");
        names.insert(named());
    }
    EXPECT_EQ(Scenes::Find("gun rank")->Get<Sprite>()->Picture(), "rank 1");
    EXPECT_EQ(names.size(), 5u);
}

// While its parent is switched off the figure isn't seen to change; when it is switched on again
// it must show the present weapon and suit.
TEST_F(Staged, WhoWasHiddenIsSeenAsHeIsByNow) {
    const Ref<SceneObject> garage = Make("Character");
    Write("Test/Figure.xml",
        R"(<object name="Figure"><ShopCharacter _figure="Suit"/><object name="Suit" template="Suits/drifter"/></object>)");
    const Ref<ShopCharacter> figure = Copy("Test/Figure", garage)->Get<ShopCharacter>();
    const auto seenAgainAfter = [&](const std::function<void()>& change) {
        garage->SetActive(false);
        change();
        garage->SetActive(true);
        // Asked for anew after each change, as another suit may bring another object.
        return figure->Figure();
    };
    const auto armed = seenAgainAfter([] { WeaponData::Equip("Weapon_20"); });
    EXPECT_EQ(armed->Get<HeldWeapon>()->Model()->Get<Model>()->Path(), "Weapon_20");
    EXPECT_EQ(seenAgainAfter([] { UserSuits::Instance().EquipSuit(2); })->Get<Model>()->Path(), "tide");
}

// The button changes only what the shop shows: the suit disappears from the figure while
// CurrentSuit stays 2, and a second press brings it back.
TEST_F(Staged, HeIsSeenWithoutHisSuitThatHeGoesOnWearing) {
    const auto body = [] { return Scenes::FindFirst<ShopCharacter>()->Figure()->Get<Model>()->Path(); };
    const auto press = [] { Scenes::Find("without suit")->Get<Button>()->onClick(); };
    UserSuits::Instance().EquipSuit(2);
    ShopController::instance->OpenShop("Armor", "Head");
    Scenes::Find("Head_Speedy")->Get<Button>()->onClick();
    EXPECT_EQ(body(), "tide");
    press();
    EXPECT_NE(body(), "tide");
    EXPECT_EQ(UserSuits::Instance().CurrentSuit, 2);
    press();
    EXPECT_EQ(body(), "tide");
    // The suit is hidden once more, so that the newly equipped one has to appear in spite of it.
    press();
    UserSuits::Instance().EquipSuit(3);
    RunFrames(1);
    EXPECT_EQ(Scenes::FindFirst<ShopCharacter>()->Figure()->Get<PlayerSuit>()->suitId, 3)
        << "another one is seen at once";
    UserSuits::Instance().EquipSuit(0);
    Scenes::Find("Head_Speedy")->Get<Button>()->onClick();
    // Suit 0 leaves nothing to take off, so there must be no such button.
    EXPECT_FALSE(Scenes::Find("without suit"));
}
