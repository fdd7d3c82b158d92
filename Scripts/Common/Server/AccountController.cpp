#include "AccountController.h"

#include "Engine/Program/Device.h"

AccountController::Login AccountController::GetLogin() {
    const std::string id = Device::Id();
    return {id, id};
}
