/*
 * Checks when the garage asks for a rating, and that one visit brings at most one invitation.
 * Visits are made by loading the garage anew, and time passes by moving the server's clock by
 * hand. Within a test the steps build on each other: what was told, scored or closed before
 * decides the next answer.
 */
#include "BattleResults.h"
#include "Deeds.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "GarageWindows.h"
#include "PopupWindowsController.h"
#include "QBRgarageManager.h"
#include "RateMeController.h"
#include "UserData.h"

// What asks something of the player in the garage, rather than to bring him something.
struct Invitations : LoggedInWorld {
    Invitations() {
        UserData::Name = "Anna";
        QBRgarageManager::SetNameEntered(true);
    }
    // Only the clock moves, no frame runs, so the garage notices at the next visit. Negative hours
    // set it back.
    static void Wait(double hours) {
        GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(3600 * hours);
    }
    static void Enter(float seconds) {
        Scenes::Load("GaragePlayer");
        Run(seconds);
    }
    // This is itself a new visit, four seconds long, and not a mere look at the present one.
    static bool IsAsked() {
        Enter(4);
        return bool(Scenes::Find("rate window"));
    }
    static Ref<RateMeController> Question() { return Scenes::FindFirst<RateMeController>(); }
};

TEST_F(Invitations, TheQuestionForARatingComesRarelyAndOnce) {
    EXPECT_FALSE(IsAsked()) << "on his first visit";
    Wait(13);
    EXPECT_FALSE(IsAsked()) << "before his first match";
    Deeds::Tell(Deeds::MatchEnded{{GameMode::Arena}, MatchResult::Lose});
    EXPECT_FALSE(IsAsked()) << "after a match without a point";
    BattleResults::Score = BattleResults::Best = 740;
    Enter(1);  // he is off again before it comes
    ASSERT_TRUE(IsAsked());
    Question()->CloseWindow();
    Run(4);
    EXPECT_FALSE(PopupWindowsController::AnyPopupOpened());

    Wait(11.9);
    EXPECT_FALSE(IsAsked());
    // Closing the window only puts the question off: 11.9 hours are too few, and 0.1 more make 12.
    Wait(0.1);
    ASSERT_TRUE(IsAsked());
    Question()->CloseWindow();
    Wait(-48);
    EXPECT_FALSE(IsAsked());
    // The clock is now still 36 hours short of the last question, yet 12 hours after the setback
    // are enough.
    Wait(12);
    ASSERT_TRUE(IsAsked()) << "the clock was set back, and he doesn't wait for its return";
    Question()->OkButtonClick();
    Wait(1000);
    EXPECT_FALSE(IsAsked()) << "he has answered";
}

TEST_F(Invitations, OneComesInEachVisit) {
    Enter(1);
    EXPECT_FALSE(GarageWindows::MayInvite());
    BattleResults::Place = 8;
    BattleResults::PlayersOnStart = 16;
    Deeds::Tell(Deeds::MatchGivenUp{{GameMode::Arena}});
    Wait(13);
    Enter(1);
    // A yes uses up the visit's one invitation, so the same question asked again gets a no.
    EXPECT_TRUE(GarageWindows::MayInvite());
    EXPECT_FALSE(GarageWindows::MayInvite());
    Run(4);
    EXPECT_FALSE(Scenes::Find("rate window")) << "that waits for the next visit";
    EXPECT_TRUE(IsAsked());
    // The rating window has taken this visit's turn.
    EXPECT_FALSE(GarageWindows::MayInvite());
}
