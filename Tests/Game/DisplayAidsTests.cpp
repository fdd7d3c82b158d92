#include "AdvPropositionPanel.h"
#include "DisplayAids.h"
#include "MenuType.h"
#include "ModeController.h"
#include "StartedGame.h"

struct DisplayAids : StartedGame {
    void Propose(void (AdvPropositionPanel::*answer)()) {
        Write("UI/Menu/AdvPropositionPanel.xml", "<panel><AdvPropositionPanel/></panel>");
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
    Write("Test/credits.xml",
        R"(<panel><AutoScroll scrollViewPanel="view" offset="100"/><view name="view" width="100" height="100"><box width="100" height="150"/></view></panel>)");
    const Ref<ScrollView> view = Copy("Test/credits")->GetBelow<ScrollView>();
    float farthest = 0;
    bool isBack = false;
    RunUntil([&] {
        farthest = std::max(farthest, view->Position().y);
        return isBack = farthest >= 49 && view->Position().y < 10;
    });
    EXPECT_TRUE(isBack) << farthest;
    EXPECT_LE(farthest, 51);
}
