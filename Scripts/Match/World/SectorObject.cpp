/*
 * Adds itself to the controller's list, if there is a controller.
 */
#include "SectorObject.h"

#include "SectorController.h"

void SectorObject::OnFirstRun() {
    if (SectorController::instance) SectorController::instance->AddObjectSector(this);
}
