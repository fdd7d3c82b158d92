/*
 * Switches between the pads of the console and fills the server and level pads when they are
 * opened. Going back loads the garage scene, as Close does.
 */
#include "UI_Console.h"

#include "Dal/DAL/Settings.h"
#include "DevConsole_Tweaks.h"
#include "Engine/Data/Localization.h"
#include "LevelController.h"
#include "LevelLoader.h"
#include "LevelUpBlock.h"
#include "MenuController.h"
#include "ObjectTrees.h"
#include "QuestionPanel.h"
#include "TestParams.h"

void UI_Console::Go(int pad) {
    constexpr int pads = 6;
    ObjectTrees::SelectChildByNumber(Object(), pad, pads);
}
void UI_Console::GoPadServerData() {
    Go(4);
    NumID->SetText(std::to_string(DAL::Settings::UserId()));
    NumIP->SetText(DAL::Settings::WebHost());
}
void UI_Console::GoPadLevelUp() {
    Go(5);
    // Goes on after the rows that are already there, so opening the pad again adds none twice.
    // This counts on _levels holding nothing but rows.
    for (int level = _levels->ChildCount() + 1; level <= LevelController::GetCountLevels(); level++) {
        At place(_levels);
        // Handed over through prepare, because the row reads its level as soon as it is activated.
        place.prepare = [level](SceneObject& row) { row.Get<DevConsole::LevelUpBlock>()->level = level; };
        Copy(_level, place);
    }
}

void UI_Console::OnFrame() {
    // An open menu, such as the question below, keeps the console from closing.
    if (!MenuController::IsAnyOpened() && MenuController::WentBack()) Close();
}
void UI_Console::Close() { LevelLoader::LoadLevel("GaragePlayer"); }

void UI_Console::CreateNewAccount() {
    if (!TestParams::IsDevelopment) return;
    QuestionPanel::Show({.text = Localization::Text("console.forget.question"),
        .yes = Localization::Text("console.forget.yes"),
        .onYes = &DevConsole_Tweaks::StartTraining});
}
