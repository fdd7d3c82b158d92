#include "MapSaver.h"

#include "BuildElementsController.h"
#include "BuilderController.h"
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Json.h"
#include "RenderPreviewMap.h"
#include "SaveNotice.h"
#include "SoftTaskController.h"

void MapSaver::OnCreated() {
    instance = this;
    SetEnabled(!BuilderController::OfRoom);  // what others have built isn't his to keep
    BuilderController::onMapLoaded.Add({this, &MapSaver::OnMapLoaded});
}
void MapSaver::OnMapLoaded() {
    _saved = BuildElementsController::changed ? "" : Json::Write(BuilderController::Instance->Map());
}
void MapSaver::OnFirstRun() {
    if (DAL::Settings::HasWebHost() && !UserMaps::IsKnown()) Start(LoadWhenKnown());
}
// That the services don't answer doesn't mean that he has no map. Until they do whatever he builds is a draft.
Routine MapSaver::LoadWhenKnown() {
    constexpr float pause = 5;
    while (!UserMaps::IsKnown()) {
        co_await UserMaps::GetUserMaps();
        if (!UserMaps::IsKnown()) co_await RealSeconds(pause);
    }
    co_await Until([] { return !BuilderController::isWalking; });
    const bool builds = BuildElementsController::changed || BuildElementsController::instance->Current();
    if (!builds) BuilderController::Instance->LoadMap();
}

// --- Saved by the player

void MapSaver::Save() {
    BuildElementsController::instance->CancelSelect();
    const UserMaps::Map map = BuilderController::Instance->Map();
    UserMaps::UpdateMapData(1, map, RenderPreviewMap::instance->RenderTexturePreview());
    BuildElementsController::changed = false;
    _saved = Json::Write(map);
    _kept.clear();
    SaveNotice::ShowSoon(DAL::Legacy::MapCraftAPI::Map.set, &UserMaps::AreSent);

    using namespace SoftTasks;
    SoftTaskController::ProgressTask(SoftTask::Type::PlaceObjectsOnMap, int(map.products.size()));
    if (map.IsFinished()) SoftTaskController::ProgressTask(SoftTask::Type::CreateMap, 1);
}
void MapSaver::Leave() {
    BuildElementsController::changed = false;
    _kept.clear();
    UserMaps::DropDraft();
}

// --- Kept without a word: whatever ends the game, all but his last moments of building is there when he comes back

void MapSaver::OnFrame() {
    constexpr double pause = 3;
    if (Time::Real() < _keptAt + pause) return;
    _keptAt = Time::Real();
    KeepDraft();
}
void MapSaver::KeepDraft() {
    if (!BuildElementsController::changed) return;
    const UserMaps::Map map = BuilderController::Instance->Map();
    std::string now = Json::Write(map);
    if (now == _saved) return Leave();  // he has taken back whatever he had changed
    if (now == _kept) return;
    if (UserMaps::KeepDraft(map)) _kept = std::move(now);  // or it is tried again
}
void MapSaver::OnPause(bool paused) {
    if (paused) OnQuit();
}
void MapSaver::OnQuit() {
    BuildElementsController::instance->CancelSelect();  // what he holds goes back to its place
    KeepDraft();
}
