#include "OpenCloseBuilder.h"

#include "BuilderController.h"
#include "GameMode.h"
#include "LevelLoader.h"
#include "LoadingMenuController.h"
#include "ModeController.h"

void OpenCloseBuilder::Open() {
    ModeController::SetModeGame(int(GameMode::BuilderMode));
    BuilderController::OfRoom.reset();
    LoadingMenuController::Instance()->SetLoadingBetweenScenes(true);
    LevelLoader::LoadLevel("Builder");
}
void OpenCloseBuilder::Close() {
    LoadingMenuController::Instance()->SetLoadingBetweenScenes(true);
    BuilderController::loadBuilderMenu = true;
    LevelLoader::LoadLevel("GaragePlayer");
}
