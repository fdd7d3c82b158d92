/*
 * Drives the skin editor as a player would, through fingers, the back key and named buttons, and
 * checks the picture, the draft and the saved skin. The fixture builds the garage, the shop over
 * it and the editor over both, so a test starts with the editor open on a blank skin. Two readings
 * matter throughout: the editor's own texture or text shows the work in hand, while the stored
 * text of the skin shows what was saved. Drafts lie between them, and tests reach them by loading
 * the garage anew and opening the editor again. Frames have to run after input or a scene change
 * before the result is read.
 */
#include "SkinEditorController.h"

#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"
#include "GameWorld.h"
#include "MenuController.h"
#include "MenuType.h"
#include "PostponeController.h"
#include "QuestionPanel.h"
#include "SkinEditorLoader.h"
#include "SkinEditorPalette.h"
#include "SkinEditorPartsControl.h"
#include "SkinEditorScale.h"
#include "TextureTexts.h"
#include "Tools/Panels/PanelTables.h"
#include "UserSkinsCustom.h"

// Somebody has come to the garage, and opened the shop, to paint his second skin.
struct SkinEditorTests : LoggedInWorld {
    // The order matters: the account is opened before the skin is added to it, and the shop is
    // open before the editor comes, since leaving the editor has to lead back to that shop.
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
    // The id is set before loading, so that the editor comes up with this skin. It is the 2 of
    // CustomSkin2 and the one that Painted reads. Tests also call this to come back after leaving
    // or reloading the scene.
    static void Open() {
        SkinEditorController::SkinId = 2;
        SkinEditorLoader::LoadSkinEditor();
        RunFrames(5);
    }
    // Both are places on the screen in pixels, and they fit a screen of 1280 by 720, which the
    // tests using them set first. A stroke begun at the first reaches the figure.
    static constexpr Vector2 arm{565, 330}, beside{420, 120};  // the figure
    // Each event gets a frame of its own. Two phases of the same finger within one frame could not
    // be told apart by code that looks once a frame.
    static void Finger(int finger, TouchPhase phase, Vector2 place) {
        InputFeed::MoveFinger(finger, phase, place);
        RunFrames(1);
    }
    static bool IsOpen() { return bool(Scenes::Find("skin-editor")); }
    static void Click(const char* name) {
        Touches::Click(*Scenes::Find(name));
        RunFrames(3);
    }
    // Paints without a finger: it sets one pixel in the editor's texture and then reports the end
    // of a stroke, as the painter would. The local Texture shares its pixels with the editor, so
    // the change is not lost with the copy.
    static void Paint() {
        Texture skin = SkinEditorController::Instance->Skin();
        skin.SetPixel(20, 40, {1, 0, 0});
        TexturePainter::onStrokeEnded();
    }
    // Decodes the stored text of skin 2 and reads the pixel that Paint colours. It doesn't look at
    // the editor, so red here means that the painting was saved.
    static Color Painted() {
        return TextureTexts::ConverStringToTexture(UserSkinsCustom::GetStringTexture(2)).Pixel(20, 40);
    }
};

TEST_F(SkinEditorTests, TheGarageIsAsItWas) {
    EXPECT_TRUE(IsOpen());
    EXPECT_FALSE(Scenes::Find("PanelMain"));
    // The editor's camera must be the only one, or the garage or the shop would be drawn as well.
    // The next line asks the main camera for its object, so the test stops here if the count is
    // wrong.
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

// Four presses, each undoing one layer: the palette closes, the question comes, the question goes,
// and after saving the editor closes.
TEST_F(SkinEditorTests, TheBackKeyDoesOneThingAtATime) {
    const auto goBack = [] {
        InputFeed::Press(Key::Escape);
        RunFrames(1);
        InputFeed::Release(Key::Escape);
        RunFrames(3);
    };
    // The unsaved pixel makes leaving raise a question, so if the first press both closed the
    // palette and tried to leave, a QuestionPanel would be found.
    Paint();
    Click("any color");
    goBack();
    EXPECT_FALSE(Scenes::FindFirst<SkinEditorPalette>() || Scenes::FindFirst<QuestionPanel>());
    goBack();
    EXPECT_TRUE(Scenes::FindFirst<QuestionPanel>());
    goBack();
    EXPECT_FALSE(Scenes::FindFirst<QuestionPanel>());
    // With the painting saved there is nothing left to lose, and the next press leaves without
    // asking.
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
    // This answer leaves without saving: the editor closes and the stored pixel is still not red.
    question->OnPressSpecial();
    RunFrames(5);
    EXPECT_FALSE(IsOpen());
    EXPECT_NE(Painted(), (Color{1, 0, 0}));

    // What was given up must not come back as a draft, so the editor opens unchanged.
    Open();
    EXPECT_FALSE(SkinEditorController::Instance->IsChanged());
    Paint();
    Click("save");
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Painted(), (Color{1, 0, 0}));
    EXPECT_EQ(UserSkinsCustom::CountPainted(), 1);
}

// No stroke is made here. Saving alone turns the count from 0 to 1, even though the picture is as
// blank as before.
TEST_F(SkinEditorTests, ABlankSkinCountsOnceItIsSaved) {
    EXPECT_EQ(UserSkinsCustom::CountPainted(), 0) << "he has only bought it";
    Click("save");
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(UserSkinsCustom::CountPainted(), 1);
}

TEST_F(SkinEditorTests, WhatWasNotSavedIsThereNextTime) {
    Paint();
    // Gives the editor time to keep a draft by itself; nothing here saves or leaves.
    Run(4);
    Scenes::Load("GaragePlayer");  // as after a crash, or when the squad's leader begins a match
    RunFrames(5);
    EXPECT_NE(Painted(), (Color{1, 0, 0}));
    Open();
    EXPECT_EQ(SkinEditorController::Instance->Skin().Pixel(20, 40), (Color{1, 0, 0}));
    // A restored draft still differs from the saved skin, so it has to count as a change, or
    // leaving would drop it without a question.
    EXPECT_TRUE(SkinEditorController::Instance->IsChanged());
}

TEST_F(SkinEditorTests, AStrokeThatWasTakenBackStaysAway) {
    Screen::SetSize(1280, 720);
    RunFrames(10);
    const std::string before = SkinEditorController::Instance->Text();
    Finger(1, TouchPhase::Began, arm);
    Finger(1, TouchPhase::Ended, arm);
    // The stroke has to be in the draft before it is undone, otherwise the test would pass even if
    // Undo left the draft alone.
    Run(4);
    EXPECT_NE(SkinEditorController::Instance->Text(), before);
    SkinEditorController::Instance->Undo();
    // The scene goes straight after Undo with no frame between, so the draft can't wait for a
    // later moment to follow the picture.
    Scenes::Load("GaragePlayer");
    RunFrames(5);
    Open();
    EXPECT_EQ(SkinEditorController::Instance->Text(), before);
}

TEST_F(SkinEditorTests, APaintingIsOnTheDiskBeforeItsDraftGoes) {
    // Puts each task into the queue kept for later instead of giving it to a worker, so the
    // request stays visible in the account's settings.
    DAL::Settings::DataTaskToWorker = [](const auto& task, const auto&, const auto&) {
        PostponeController::AddToTaskToSync(task);
    };
    Paint();
    Run(4);
    SkinEditorController::Instance->Save();
    // No frame runs between Save, Exit and the look at the settings. The request must be stored by
    // the time these calls return, because the draft is no longer there to fall back on.
    SkinEditorController::Instance->Exit();
    const auto kept = StoredSettings::AllOfAccount("painter");  // what there is if the game is killed in this frame
    ASSERT_TRUE(kept.contains("TaskList"));
    EXPECT_NE(std::get<std::string>(kept.at("TaskList")).find(UserSkinsCustom::Server.set), std::string::npos);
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
    // The first finger lands on the arm a frame before the second, so a stroke could have begun
    // there. The fingers then spread from about 101 to 262 pixels apart, which must zoom and leave
    // no paint.
    move(TouchPhase::Began, {565, 330}, {580, 430});
    move(TouchPhase::Moved, {555, 250}, {590, 510});
    move(TouchPhase::Ended, {555, 250}, {590, 510});
    EXPECT_GT(Scenes::FindFirst<SkinEditorScale>()->Zoom(), 0.3f);
    EXPECT_FALSE(SkinEditorController::Instance->IsChanged());

    // The same place, touched by one finger, does paint. That shows the earlier check didn't pass
    // merely because the touch missed the figure.
    InputFeed::MoveFinger(3, TouchPhase::Began, {565, 330});
    RunFrames(2);
    EXPECT_TRUE(SkinEditorController::Instance->IsChanged()) << "one finger paints";
}

TEST_F(SkinEditorTests, APalmBesideTheBrushChangesNothing) {
    Screen::SetSize(1280, 720);
    Run(2);  // the figure turns to him
    SkinEditorController& editor = *SkinEditorController::Instance;
    const float yaw = Scenes::Find("Pivot")->Rotation().EulerAngles().y;
    // Holds the text before any stroke and after each one, so it ends with three entries. Undo is
    // later compared with entry 1 and then entry 0.
    std::vector<std::string> seen{editor.Text()};
    // It comes during the first stroke, and lies there when the other one begins.
    for (const Vector2& place : {arm, arm + Vector2{25, 0}}) {
        Finger(1, TouchPhase::Began, place);
        // The brush has been down for half a second when the other finger comes, which marks that
        // finger as a palm. At the end of the test the second finger follows after a single frame,
        // and there both zoom.
        Run(0.5);
        // The palm is never lifted between the strokes, so it begins only in the first pass, while
        // the list still has one entry, and just moves in the second.
        Finger(2, seen.size() == 1 ? TouchPhase::Began : TouchPhase::Moved, beside);
        Finger(2, TouchPhase::Moved, beside + Vector2{40, 10});
        const std::string half = editor.Text();
        Finger(1, TouchPhase::Moved, place + Vector2{0, 60});
        EXPECT_NE(editor.Text(), half) << "he paints on";
        Finger(1, TouchPhase::Ended, place + Vector2{0, 60});
        seen.push_back(editor.Text());
    }
    const SkinEditorScale& eye = *Scenes::FindFirst<SkinEditorScale>();
    EXPECT_EQ(eye.Zoom(), 0);
    EXPECT_NEAR(Scenes::Find("Pivot")->Rotation().EulerAngles().y, yaw, 0.1f);
    // Each stroke must be exactly one step of Undo. A step added by the palm, or a stroke cut in
    // two, would make the texts differ.
    for (const int stroke : {1, 0}) {
        editor.Undo();
        EXPECT_EQ(editor.Text(), seen[size_t(stroke)]) << stroke;
    }
    // The palm is lifted first so that both fingers start afresh. They then go from about 255 to
    // 273 pixels apart, enough to bring the eye nearer.
    Finger(2, TouchPhase::Ended, beside);
    Finger(1, TouchPhase::Began, arm);
    Finger(2, TouchPhase::Began, beside);
    Finger(2, TouchPhase::Moved, beside + Vector2{-60, 30});
    EXPECT_GT(eye.Zoom(), 0) << "both come to zoom";
}

TEST_F(SkinEditorTests, NobodyPaintsAnyMoreOnceTheFigureIsGone) {
    Screen::SetSize(1280, 720);
    RunFrames(10);
    Finger(1, TouchPhase::Began, arm);
    ASSERT_TRUE(TexturePainter::IsPainting());
    // Taken while the finger is still down. The scene is loaded with the stroke unfinished, so the
    // draft has to be kept when the editor goes, not only when a stroke ends.
    const std::string painted = SkinEditorController::Instance->Text();
    Scenes::Load("GaragePlayer");  // as when the squad's leader begins a match
    RunFrames(5);
    EXPECT_FALSE(TexturePainter::IsPainting()) << "or the figure in the garage can't be turned";
    Open();
    EXPECT_EQ(SkinEditorController::Instance->Text(), painted) << "the stroke is lost";
}

// Also when that is the piece on which he has begun.
TEST_F(SkinEditorTests, HePaintsOnWhileAnotherFingerHidesAPiece) {
    using Parts = SkinEditorPartsControl;
    Screen::SetSize(1280, 720);
    // First a piece he isn't painting on is hidden, then the arms on which the stroke began. The
    // draft of the first pass is still there in the second, so another colour is needed for the
    // new stroke to show.
    for (const auto& [hide, color] : {std::pair{&Parts::Head, Color::Black}, {&Parts::Arms, Color::White}}) {
        Run(2);  // the figure turns to him
        SkinEditorController& editor = *SkinEditorController::Instance;
        editor.SetColor(color);
        // The stroke ends on the body, which stays visible in both passes, so there is always
        // something to paint after the piece is gone.
        const Vector3 body = Camera::Main()->ToScreen(Scenes::Find("Body")->Position());
        Finger(1, TouchPhase::Began, arm);
        Run(4);
        (*Scenes::FindFirst<Parts>().*hide)();
        const std::string half = editor.Text();
        Finger(1, TouchPhase::Moved, {body.x, body.y});
        const std::string all = editor.Text();
        EXPECT_NE(all, half);
        Finger(1, TouchPhase::Ended, {body.x, body.y});
        Scenes::Load("GaragePlayer");
        RunFrames(5);
        Open();
        EXPECT_EQ(SkinEditorController::Instance->Text(), all) << "the draft has the stroke";
    }
}

TEST_F(SkinEditorTests, ThePaletteHasEveryColor) {
    const Ref<SceneObject> window = Scenes::Find("skin-editor")->Child("palette");
    // Opens the palette and taps at a share of its width and height, measured between two opposite
    // corners, so the result doesn't depend on the size of the screen. Lifting the finger must
    // both choose the colour and close the window.
    const auto choose = [&](float x, float y) {
        Click("any color");
        EXPECT_TRUE(window->IsActive());
        const Ref<Widget> shown = Scenes::FindFirst<SkinEditorPalette>()->Object()->Get<Widget>();
        const Vector2 from = shown->ItsRoot().ToPixels(shown->WorldCorners()[0]);
        const Vector2 to = shown->ItsRoot().ToPixels(shown->WorldCorners()[2]);
        const Vector2 place{from.x + (to.x - from.x) * x, from.y + (to.y - from.y) * y};
        InputFeed::MoveFinger(1, TouchPhase::Began, place);
        RunFrames(2);
        InputFeed::MoveFinger(1, TouchPhase::Ended, place);
        RunFrames(2);
        EXPECT_FALSE(window->IsActive());
        return SkinEditorController::Instance->CurrentColor();
    };
    // A tap lands on a whole pixel, so each channel may be off by a little, but the colour must be
    // fully opaque.
    const auto isNear = [](const Color& one, const Color& other) {
        return std::max({std::abs(one.r - other.r), std::abs(one.g - other.g), std::abs(one.b - other.b)}) < 0.03f &&
            one.a == 1;
    };
    // Across is the hue and upwards the lightness. A third of the way at half height is pure
    // green, two thirds at a quarter is dark blue, and the middle at three quarters is cyan mixed
    // half with white.
    EXPECT_TRUE(isNear(choose(1 / 3.f, 0.5f), {0, 1, 0}));
    EXPECT_TRUE(isNear(choose(2 / 3.f, 0.25f), {0, 0, 0.5f}));
    EXPECT_TRUE(isNear(choose(0.5f, 0.75f), {0.5f, 1, 1}));
    // The slider holds the saturation. At 0 the hue no longer matters, and half height gives
    // middle grey. It is set while the window is closed and has to last through the next opening.
    window->GetBelow<Slider>()->SetValue(0);
    EXPECT_TRUE(isNear(choose(0.2f, 0.5f), {0.5f, 0.5f, 0.5f}));
}

TEST_F(SkinEditorTests, WashingLeavesAPlainOne) {
    // The channels are whole steps of 255, so the colour comes through the stored text unchanged
    // and can be compared exactly.
    constexpr Color plain{242 / 255.f, 241 / 255.f, 241 / 255.f};
    SkinEditorController::Instance->Clear();
    const Texture& skin = SkinEditorController::Instance->Skin();
    EXPECT_EQ(skin.Pixel(20, 40), plain);
    EXPECT_EQ(skin.Pixel(0, skin.Height() - 1).a, 0) << "nobody sees this corner";
    Click("save");
    EXPECT_EQ(Painted(), plain);
}

TEST_F(SkinEditorTests, EachPieceIsShownAsItIsPaintedAndStruckOutWhileItIsHidden) {
    const auto part = [](const char* tile, const char* name) { return Scenes::Find(tile)->Child(name); };
    EXPECT_EQ(part("left arm", "painted")->Get<TextureWidget>()->Texture(), SkinEditorController::Instance->Skin());
    Click("left arm");
    // The two arms are hidden and shown together: a click on either tile strikes out both, and a
    // click on the other brings both back.
    EXPECT_TRUE(part("left arm", "struck out")->IsActive() && part("right arm", "struck out")->IsActive());
    EXPECT_FALSE(part("body", "struck out")->IsActive());
    Click("right arm");
    EXPECT_FALSE(part("left arm", "struck out")->IsActive());
    SkinEditorController::Instance->Clear();
    RunFrames(2);
    // The tile must show the very texture being edited, also after Clear, or it would go on
    // showing the old picture.
    EXPECT_EQ(part("head", "painted")->Get<TextureWidget>()->Texture(), SkinEditorController::Instance->Skin());
}
