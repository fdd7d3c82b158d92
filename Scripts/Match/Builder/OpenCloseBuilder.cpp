/*
 * Both ways set what the next scene reads before they load it: Open drops the room's map, Close
 * asks for the builder's menu.
 */
#include "OpenCloseBuilder.h"

#include "BuilderController.h"
#include "LevelLoader.h"
#include "LoadingMenuController.h"

void OpenCloseBuilder::Open() {
    BuilderController::OfRoom.reset();
    LoadingMenuController::Instance()->SetLoadingBetweenScenes(true);
    LevelLoader::LoadLevel("Builder");
}
void OpenCloseBuilder::Close() {
    LoadingMenuController::Instance()->SetLoadingBetweenScenes(true);
    BuilderController::loadBuilderMenu = true;
    LevelLoader::LoadLevel("GaragePlayer");
}
