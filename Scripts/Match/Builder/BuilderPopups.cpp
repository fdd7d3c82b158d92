/*
 * Runs the questions that come before saving, leaving, renaming and clearing. Each step is handed
 * what shall follow as a callback: WithName sees to a name, Save asks about a newer map from
 * elsewhere, and only then is the map saved and the rest done. Leaving starts with the draft,
 * whose result decides whether there is a question at all.
 */
#include "BuilderPopups.h"

#include "BuildElementsController.h"
#include "BuilderController.h"
#include "Engine/Data/Localization.h"
#include "MapSaver.h"
#include "MenuController.h"
#include "OpenCloseBuilder.h"
#include "QuestionPanel.h"

static void AskForName(const Callback<>& then) {
    // Holds its own copy of then, because the answer may come after this function has returned.
    const Callback<const std::string&> named([then](const std::string& name) {
        BuilderController::Instance->SetCurrentMapName(name);
        then();
    });
    MenuEvents::OpenMenuEvent(MenuType::MapName, {BuilderController::Instance->CurrentMapName(), named});
}
// At once if the map has one.
static void WithName(const Callback<>& then) {
    // A name of a single byte counts as none: "A" is asked for again, "Ab" goes on at once.
    BuilderController::Instance->CurrentMapName().size() > 1 ? then() : AskForName(then);
}

// Another machine may have saved something else meanwhile.
static void Save(const Callback<>& then) {
    const auto save = [then] {
        MapSaver::instance->Save();
        then();
    };
    if (!UserMaps::IsOtherNewer()) return save();
    // Only yes carries an action. With any other answer nothing is saved here and then isn't
    // called, so the builder stays open.
    QuestionPanel::Show({.text = Localization::Text("builder.other.text"),
        .title = Localization::Text("builder.other.title"),
        .yes = Localization::Text("builder.other.save"),
        .onYes = save});
}

void BuilderPopups::OnSave() {
    WithName([] { Save({}); });
}
void BuilderPopups::OnSaveAndQuitConfirm() {
    WithName([] { Save(&OpenCloseBuilder::Close); });
}
static void QuitWithoutSaving() {
    BuildElementsController::instance->CancelSelect();  // what he still holds would be a change on the way out
    MapSaver::instance->Leave();
    OpenCloseBuilder::Close();
}
void BuilderPopups::OnQuit() {
    MapSaver::instance->KeepDraft();  // which finds out whether he has taken back what he had changed
    if (!BuildElementsController::changed) return OpenCloseBuilder::Close();
    // Yes may lead to further questions, about the name or a newer map, before the builder closes.
    // Staying needs no action.
    QuestionPanel::Show({.text = Localization::Text("builder.leave.text"),
        .title = Localization::Text("builder.leave.title"),
        .yes = Localization::Text("builder.leave.save"),
        .no = Localization::Text("builder.leave.stay"),
        .special = Localization::Text("builder.leave.no"),
        .onYes = {this, &BuilderPopups::OnSaveAndQuitConfirm},
        .onSpecial = &QuitWithoutSaving});
}
void BuilderPopups::OnChangeName() { AskForName({}); }
// Changes only the scene and marks the map as changed; saving is a step of its own.
void BuilderPopups::OnClear() {
    const auto clear = [] { BuilderController::Instance->Clear(); };
    QuestionPanel::Show({.text = Localization::Text("builder.clear.text"),
        .title = Localization::Text("builder.clear.title"),
        .yes = Localization::Text("builder.clear"),
        .onYes = clear});
}

void BuilderPopups::OnFrame() {
    // While a menu is open, going back concerns that menu and must not ask about leaving as well.
    if (MenuController::WentBack() && !MenuController::IsAnyOpened()) OnQuit();
}
