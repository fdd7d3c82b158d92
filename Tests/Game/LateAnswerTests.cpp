#include "Battle.h"
#include "ChatPanel.h"
#include "FriendsController.h"
#include "GameMode.h"
#include "LoadingMenuController.h"
#include "MenuController.h"
#include "MenuType.h"
#include "PanelGetPrize.h"
#include "PrizeType.h"
#include "PurchaseController.h"
#include "QbrEnterName.h"
#include "SkinEditorController.h"
#include "SkinEditorLoader.h"
#include "StartedGame.h"
#include "Tests/ChatGame.h"
#include "Tools/Panels/PanelTables.h"
#include "UserSkinsCustom.h"
#include "UserSuits.h"

using FriendsSystem::FriendsController;
using GlobalChat::ChatController;
using Marrow::Enums::FriendshipStatus;

static void KnowAnn(FriendshipStatus state) {
    FriendsSystem::FriendFat ann;
    ann.Id = 7;
    ann.Name = "Ann";
    ann.State = state;
    FriendsController::friends = {ann};
    FriendsController::onFriendsUpdated();
    World::RunFrames(3);
}

// What the services answer when the player has gone on.
struct LateAnswers : StartedGame {};

TEST_F(LateAnswers, TheFirstNameOutlastsAProfileFromBefore) {
    Fault("500 api/UserData/Profile/Get 1");
    Fault("late api/UserData/Profile/Get 1 3");
    EnterGarage();
    ASSERT_FALSE(UserData::Profile.MayWrite());
    Scenes::Find("name window")->GetBelow<TextInput>()->SetValue("Juniper");
    Scenes::FindFirst<QbrEnterName>()->OnChangeNameClick();
    ASSERT_TRUE(RunUntil([] { return UserData::Profile.MayWrite(); }));
    Run(1);
    EXPECT_EQ(UserData::Name, "Juniper");
}
