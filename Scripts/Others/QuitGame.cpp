/*
 * Shuts the services down before the program quits; the way for a kick only leaves out stopping
 * the session.
 */
#include "QuitGame.h"

#include "Engine/Program/Program.h"
#include "PostponeController.h"
#include "SessionController.h"
#include "TransferController.h"

void QuitGame::QuitGameNow() {
    SessionController::StopService();
    QuitGameNowKick();
}
void QuitGame::QuitGameNowKick() {
    PostponeController::StopPostpone();
    TransferController::StopTransfer();
    Program::Quit();
}
