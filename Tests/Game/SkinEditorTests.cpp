#include "SkinEditorController.h"

#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"
#include "GameWorld.h"
#include "MenuController.h"
#include "MenuType.h"
#include "QuestionPanel.h"
#include "SkinEditorLoader.h"
#include "SkinEditorScale.h"
#include "TextureTexts.h"
#include "Tools/Panels/PanelTables.h"
#include "UserSkinsCustom.h"

// Somebody has come to the garage, and opened the shop, to paint his second skin.
struct SkinEditorTests : LoggedInWorld {
    SkinEditorTests() {
        LoadPanelTables();
        StoredSettings::OpenAccount("painter");
        UserSkinsCustom::AddBlankSkin("CustomSkin2");
        Scenes::Load("GaragePlayer");
        RunFrames(5);
        MenuEvents::OpenMenuEvent(MenuType::Shop);
        RunFrames(2);
        Open();
    }
    static void Open() {
        SkinEditorController::SkinId = 2;
        SkinEditorLoader::LoadSkinEditor();
        RunFrames(5);
    }
    static bool IsOpen() { return bool(Scenes::Find("skin-editor")); }
    static void Click(const char* name) {
        Touches::Click(*Scenes::Find(name));
        RunFrames(3);
    }
    static void Paint() {
        Texture skin = SkinEditorController::Instance->Skin();
        skin.SetPixel(20, 40, {1, 0, 0});
        TexturePainter::onStrokeEnded();
    }
    static Color Painted() { return TextureTexts::ConverStringToTexture(UserSkinsCustom::GetStringTexture(2)).Pixel(20, 40); }
};

TEST_F(SkinEditorTests, TheGarageIsAsItWas) {
    EXPECT_TRUE(IsOpen());
    EXPECT_FALSE(Scenes::Find("PanelMain"));
    ASSERT_EQ(Camera::All().size(), 1u);
    EXPECT_TRUE(Camera::Main()->Object()->GetAbove<SkinEditorController>());
    Click("leave");
    EXPECT_FALSE(IsOpen()) << "nothing was painted, so nothing is asked";
    EXPECT_TRUE(Scenes::Find("PanelMain"));
    EXPECT_EQ(Camera::Main()->Object()->Name(), "Eye") << "that of the shop";
    const auto menus = MenuController::Instance->GetOpenedMenus();
    ASSERT_EQ(menus.size(), 1u);
    EXPECT_EQ(menus[0]->Type(), MenuType::Shop);
    EXPECT_TRUE(menus[0]->Object()->IsActive());
    EXPECT_TRUE(MenuController::Instance->IsEscapeAvailable());
}

TEST_F(SkinEditorTests, TheBackKeyDoesOneThingAtATime) {
    const auto goBack = [] {
        InputFeed::Press(Key::Escape);
        RunFrames(1);
        InputFeed::Release(Key::Escape);
        RunFrames(3);
    };
    Paint();
    goBack();
    EXPECT_TRUE(Scenes::FindFirst<QuestionPanel>());
    goBack();
    EXPECT_FALSE(Scenes::FindFirst<QuestionPanel>());
    SkinEditorController::Instance->Save();
    goBack();
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(MenuController::Instance->OpenedMenuCount(), 1) << "the shop behind it stays";
}

TEST_F(SkinEditorTests, AsksBeforeSomethingIsLost) {
    Paint();
    Click("leave");
    EXPECT_TRUE(IsOpen());
    const Ref<QuestionPanel> question = Scenes::FindFirst<QuestionPanel>();
    ASSERT_TRUE(question);
    question->OnPressSpecial();
    RunFrames(5);
    EXPECT_FALSE(IsOpen());
    EXPECT_NE(Painted(), (Color{1, 0, 0}));

    Open();
    EXPECT_FALSE(SkinEditorController::Instance->IsChanged());
    Paint();
    Click("save");
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Painted(), (Color{1, 0, 0}));
    EXPECT_EQ(UserSkinsCustom::CountPainted(), 1);
}

TEST_F(SkinEditorTests, WhatWasNotSavedIsThereNextTime) {
    Paint();
    Run(4);
    Scenes::Load("GaragePlayer");  // as after a crash, or when the squad's leader begins a match
    RunFrames(5);
    EXPECT_NE(Painted(), (Color{1, 0, 0}));
    Open();
    EXPECT_EQ(SkinEditorController::Instance->Skin().Pixel(20, 40), (Color{1, 0, 0}));
    EXPECT_TRUE(SkinEditorController::Instance->IsChanged());
}

TEST_F(SkinEditorTests, TwoFingersComeNearerAndPaintNothing) {
    Screen::SetSize(1280, 720);
    RunFrames(10);
    const auto move = [](TouchPhase phase, Vector2 one, Vector2 other) {
        InputFeed::MoveFinger(1, phase, one);
        RunFrames(1);
        InputFeed::MoveFinger(2, phase, other);
        RunFrames(1);
    };
    move(TouchPhase::Began, {565, 330}, {580, 430});
    move(TouchPhase::Moved, {555, 250}, {590, 510});
    move(TouchPhase::Ended, {555, 250}, {590, 510});
    EXPECT_GT(Scenes::FindFirst<SkinEditorScale>()->Zoom(), 0.3f);
    EXPECT_FALSE(SkinEditorController::Instance->IsChanged());

    InputFeed::MoveFinger(3, TouchPhase::Began, {565, 330});
    RunFrames(2);
    EXPECT_TRUE(SkinEditorController::Instance->IsChanged()) << "one finger paints";
}
