#pragma once
#include "Engine/Interface/Button.h"
#include "MainScreenController.h"
#include "MenuController.h"
#include "Messages.h"

// A button that leads from any menu of the garage to where maps are built.
class WayToWorkbench : public Button {
public:
    static void Go() {
        if (!MainScreenController::CanBuild()) return Messages::SayLater();
        MainScreenController::SwitchToCraft();
        MenuController::Instance->CloseAll();
    }

private:
    void OnCreated() override {
        onClick.Add({this, [] { Go(); }});
    }

    DESCRIBE(WayToWorkbench, (Button), (Go))
};
