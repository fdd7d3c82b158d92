/*
 * Checks how a storm locates, hurts, warns and sounds to one player, against circles that the
 * tests announce themselves. The fixture adds a controller with a single configured phase, and
 * Rage raises the timer's event before each frame it runs, so the storm stays in place as long as
 * a test wants. A test moves the player with Stand, rages for a while and then reads health,
 * messages, effects or sounds. Until the first event the storm counts as not there.
 */
#include <set>

#include "CharacterWorld.h"
#include "Engine/Data/Localization.h"
#include "Engine/Drawing/Surroundings.h"
#include "Events.h"
#include "Life.h"
#include "Messages.h"
#include "StormController.h"

using State = BattleRoyaleController::PlayerState;

// The player's character, and a storm that a test moves.
struct StormTests : CharacterWorld {
    Ref<StormController> storm;
    int kills = 0;

    StormTests() {
        // The damage of 30 is where the health figures below come from: 100, 70, 40.
        ConfigLoader::ConfigData["ReducionDataAndroid"] =
            R"([{"waitTime":5,"reduceTime":10,"radius":0.5,"damage":30}])";
        storm = Make()->Add<StormController>();
        StormController::onKill.Add([this] { kills++; });
        Run(4);  // whoever has just come is safe
        // Without armor the whole damage shows in the health.
        Life::Mine().SetArmor(0);
    }
    // The safe circle is 50 m around 20, 0.
    void Rage(double seconds) {
        // Subtracting 0.02 again and again may leave a tiny remainder instead of zero, and the
        // limit of 1e-6 keeps that from costing one more frame: Rage(0.1) is five frames.
        for (double left = seconds; left > 1e-6; left -= 0.02) {
            // At 0.5 the edge is midway between both circles: its centre lies at (0 + 40) / 2 = 20
            // and its radius is (80 + 20) / 2 = 50.
            BattleRoyaleTimer::onStorm({0, 0, 0, 0, 80}, {40, 0, 0, 0, 20}, 0.5f);
            RunFrames(1);
        }
    }
    // Along the x axis the safe part goes from -30 to 70.
    void Stand(float x) { me->Object()->SetPosition({x, 0, 0}); }
};

TEST_F(StormTests, KnowsWhereAPlaceLies) {
    EXPECT_FALSE(storm->IsOutside({1000, 0, 0})) << "it hasn't come yet";
    Rage(0.02);
    // Height doesn't count, as the place at 300 shows. The edges differ: 20 is exactly 20 m from
    // the little circle's centre and already out of it, while -30 is exactly 50 m from the big
    // one's and still within.
    const struct {
        Vector3 place;
        State state;
    } places[] = {
        {{40, 0, 0}, State::GAME_INSIDE_LITTLE_CIRCLE},
        {{40, 300, 19}, State::GAME_INSIDE_LITTLE_CIRCLE},
        {{20, 0, 0}, State::GAME_BETWEEN_CIRCLES},
        {{-29, 0, 0}, State::GAME_BETWEEN_CIRCLES},
        {{-30, 0, 0}, State::GAME_BETWEEN_CIRCLES},
        {{-31, 0, 0}, State::GAME_OUTSIDE_BIG_CIRCLE},
        {{20, 0, 51}, State::GAME_OUTSIDE_BIG_CIRCLE},
    };
    for (const auto& [place, state] : places) {
        EXPECT_EQ(storm->Where(place), state) << PrintText(place);
        EXPECT_EQ(storm->IsOutside(place), state == State::GAME_OUTSIDE_BIG_CIRCLE) << PrintText(place);
    }
}

TEST_F(StormTests, HurtsOnceASecondOutside) {
    Stand(-40);
    Run(2);
    EXPECT_EQ(Life::Mine().Health(), 100) << "it hasn't come yet";
    Rage(0.5);
    EXPECT_EQ(Life::Mine().Health(), 70);
    // The second since the first blow goes on while he is inside: 0.1 there and 0.3 outside make
    // less than one, and the next 0.2 bring the second blow.
    Stand(0);
    Rage(0.1);
    Stand(-40);
    Rage(0.3);
    EXPECT_EQ(Life::Mine().Health(), 70) << "running in and out costs nothing more";
    Rage(0.2);
    EXPECT_EQ(Life::Mine().Health(), 40);
    Stand(0);
    Rage(3);
    EXPECT_EQ(Life::Mine().Health(), 40);
    Stand(-40);
    // Two more blows use up the 40 that are left. The storm then rages on over the dead man, and
    // he must still count as one kill.
    Rage(5);
    EXPECT_TRUE(me->dead());
    EXPECT_EQ(kills, 1);
}

TEST_F(StormTests, ShowsNoWoundsBeforeTheTakeOff) {
    const Ref<BattleRoyaleController> match = Make()->Add<BattleRoyaleController>();
    BattleRoyaleController::instance = match;
    Stand(-40);
    Rage(0.1);
    EXPECT_EQ(Effects::Count(), 0);
    match->Object()->DestroyNow();
    Rage(0.1);
    EXPECT_GT(Effects::Count(), 0);
}

TEST_F(StormTests, ShowsItselfToWhoStandsInIt) {
    const Ref<SceneObject> look = Copy("Storm"), hole = look->Child("Hole");
    const Ref<Surroundings> air = look->Child("Air")->Get<Surroundings>();
    Stand(-40);
    Rage(0.1);
    EXPECT_TRUE(air->IsActive());
    EXPECT_LT(Vector3::Distance(hole->Position(), me->Object()->Position() + Vector3{-250, 200, 0}), 1)
        << "beyond the player";
    std::set<float> shades;
    for (int i = 0; i < 50; i++) {
        Rage(0.02);
        shades.insert(air->AmbientColor().r);
    }
    // The set is sorted, so its last value less its first is the whole range of the flicker.
    EXPECT_GT(shades.size(), 10u) << "it flickers";
    EXPECT_LE(*shades.rbegin() - *shades.begin(), 0.16f);

    Stand(0);
    Rage(0.1);
    EXPECT_FALSE(air->IsActive());
    EXPECT_FALSE(hole->IsActive());
}

TEST_F(StormTests, SendsOnlyThoseToTheNextCircleWhoCanReachIt) {
    Copy("Storm");
    std::string said;
    Messages::onShow.Add([&](const std::string& text, float) { said = text; });
    Stand(-40);
    // The next circle is empty here, so he stands outside but gets no message.
    BattleRoyaleTimer::onStorm({0, 0, 0, 0, 20}, {}, 0.5f);
    EXPECT_EQ(said, "") << "there is none any more";
    // He goes in first, so that stepping out again is a new event for the storm.
    Stand(0);
    Rage(0.1);
    Stand(-40);
    Rage(0.1);
    EXPECT_EQ(said, Localization::Text("royale.inStorm"));
    me->GetDamage(200, 1, "Storm");
    EXPECT_TRUE(me->dead());
    EXPECT_EQ(said, "") << "he runs nowhere";
}

TEST_F(StormTests, ThundersNowAndThen) {
    Copy("Storm");
    Stand(0);
    int thunders = 0;
    bool rolls = false;
    for (int i = 0; i < 3000; i++) {
        Rage(0.02);
        // Counts the frames in which the sound begins, so a roll that lasts for many frames is one
        // thunder. The 3000 frames of 0.02 make the minute.
        const bool rolled = std::exchange(rolls, IsHeard("things/thunder"));
        if (rolls && !rolled) thunders++;
    }
    EXPECT_GE(thunders, 2);
    EXPECT_LE(thunders, 5) << "in a minute";
}

TEST_F(StormTests, IsSilentBehindTheResultAndNotForWhoLooksOn) {
    const Ref<SceneObject> edge = Copy("Storm")->Child("Edge");
    const Ref<BattleRoyaleController> match = Make()->Add<BattleRoyaleController>();
    BattleRoyaleController::instance = match;
    const std::tuple<State, bool, bool> cases[] = {
        {State::DEAD, false, true}, {State::MATCH_OVER, false, false}, {State::MATCH_OVER, true, true}};
    for (const auto& [state, looksOn, isHeard] : cases) {
        match->playerState = state;
        match->isObserve = looksOn;
        Rage(0.1);
        EXPECT_EQ(edge->IsActive(), isHeard);
    }
}

TEST_F(StormTests, EndsWithTheMatchForWhoStandsInIt) {
    Copy("Storm");
    Stand(100);
    Rage(1);
    EXPECT_TRUE(IsHeard("things/storm"));
    Events::BattleRoyalEnd();
    // No more storm events come in these two seconds, so the sound has to end by itself.
    Run(2);
    EXPECT_FALSE(IsHeard("things/storm"));
}
