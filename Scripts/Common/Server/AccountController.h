#pragma once
#include <string>

#include "Dal/Marrow/Enums.h"

// Knows as whom this machine signs in.
class AccountController {
public:
    struct Login {
        std::string OuterID, DeviceID;  // empty when they are lost
        Marrow::Enums::Platform Platform = Marrow::Enums::Platform::Native;
    };
    static Login GetLogin();
};
