#include "BuilderPopups.h"

#include "BuildElementsController.h"
#include "BuilderController.h"
#include "Engine/Data/Localization.h"
#include "MapSaver.h"
#include "MenuController.h"
#include "OpenCloseBuilder.h"
#include "QuestionPanel.h"

static void AskForName(const Callback<>& then) {
    const Callback<const std::string&> named([then](const std::string& name) {
        BuilderController::Instance->SetCurrentMapName(name);
        then();
    });
    MenuEvents::OpenMenuEvent(MenuType::MapName, {BuilderController::Instance->CurrentMapName(), named});
}
// At once if the map has one.
static void WithName(const Callback<>& then) { BuilderController::Instance->CurrentMapName().size() > 1 ? then() : AskForName(then); }

// Another machine may have saved something else meanwhile.
static void Save(const Callback<>& then) {
    const auto save = [then] {
        MapSaver::instance->Save();
        then();
    };
    if (!UserMaps::IsOtherNewer()) return save();
    QuestionPanel::Show(Localization::Text("builder.other.text"), Localization::Text("builder.other.save"), "", Localization::Text("builder.other.title"), save);
}

void BuilderPopups::OnSave() {
    WithName([] { Save({}); });
}
void BuilderPopups::OnSaveAndQuitConfirm() {
    WithName([] { Save(&OpenCloseBuilder::Close); });
}
static void QuitWithoutSaving() {
    MapSaver::instance->Leave();
    OpenCloseBuilder::Close();
}
void BuilderPopups::OnQuit() {
    if (!BuildElementsController::changed) return OpenCloseBuilder::Close();
    const auto text = [](const char* key) { return Localization::Text(key); };
    QuestionPanel::Show(text("builder.leave.text"), text("builder.leave.save"), text("builder.leave.stay"), text("builder.leave.title"),
        {this, &BuilderPopups::OnSaveAndQuitConfirm}, {}, {}, 0, text("builder.leave.no"), &QuitWithoutSaving);
}
void BuilderPopups::OnChangeName() { AskForName({}); }
void BuilderPopups::OnClear() {
    QuestionPanel::Show(Localization::Text("builder.clear.text"), Localization::Text("builder.clear"), "", Localization::Text("builder.clear.title"),
        [] { BuilderController::Instance->Clear(); });
}

void BuilderPopups::OnFrame() {
    if (MenuController::WentBack() && !MenuController::IsAnyOpened()) OnQuit();
}
