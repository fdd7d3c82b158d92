/*
 * Uses the id of the device for both parts of the login.
 */
#include "AccountController.h"

#include "Engine/Program/Device.h"

AccountController::Login AccountController::GetLogin() { return {Device::Id(), Device::Id()}; }
