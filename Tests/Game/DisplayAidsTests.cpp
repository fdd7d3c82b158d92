/*
 * A player is led from the garage into battle -3 by one of two answers on the proposition panel,
 * and the bonus must be active after the advertisement and absent without it. A separate test lets
 * a view scroll by itself and watches its position.
 */
#include "AdvPropositionPanel.h"
#include "DisplayAids.h"
#include "MenuType.h"
#include "ModeController.h"
#include "StartedGame.h"

struct DisplayAids : StartedGame {
    // The answer is a pointer to a member, called on the panel that the menu event has just
    // opened. Without that event there may be no panel to find.
    void Propose(void (AdvPropositionPanel::*answer)()) {
        EnterGarage();
        MenuEvents::OpenMenuEvent(MenuType::AdvProposition, {-3});
        (Scenes::FindFirst<AdvPropositionPanel>().Get()->*answer)();
        EXPECT_TRUE(RunUntil([] { return ModeController::IsInBattle; }));
        EXPECT_EQ(ModeController::ModeGame(), -3);
    }
};

TEST_F(DisplayAids, ABattleFollowsAnAdvertisement) {
    Propose(&AdvPropositionPanel::WatchAdvertisement);
    EXPECT_TRUE(AdvertisementBuff::BonusActive());
}

TEST_F(DisplayAids, ABattleNeedsNoAdvertisement) {
    Propose(&AdvPropositionPanel::StraightToBattle);
    EXPECT_FALSE(AdvertisementBuff::BonusActive());
}

TEST_F(DisplayAids, AViewScrollsToItsEndAndBack) {
    Write("Test/credits.xml", R"(<panel><AutoScroll scrollViewPanel="view/View" offset="100" maxPos="40"/>
        <view name="view" width="100" height="100"><box width="100" height="150"/></view></panel>)");
    EnterGarage();
    const Ref<ScrollView> view = Copy("Test/credits", At(Scenes::Find("main")))->GetBelow<ScrollView>();
    const auto comes = [&](auto condition) { return RunUntil([&] { return condition(view->Position().y); }); };
    // The three waits are in order: past 38 of at most 40, back below 2, then past 38 again, which
    // shows that the scrolling repeats.
    EXPECT_TRUE(comes([](float now) { return now > 38; }));
    EXPECT_TRUE(comes([](float now) { return now < 2; }));
    EXPECT_TRUE(comes([](float now) { return now > 38; }));
}
