#pragma once
#include "Engine/Interface/CheckBox.h"
#include "GPGManager.h"
#include "SocialServicesConnection.h"

// Lets the switch beside it link the player to the game service, and shows whether he is linked or about to be.
class GameServiceSwitch : public Component {
    void OnCreated() override {
        Switch().onChange.Add({this, &GameServiceSwitch::Change});
        SocialServicesConnection::onConnectSuccess.Add({this, &GameServiceSwitch::Show});
        SocialServicesConnection::onConnectFailed.Add({this, &GameServiceSwitch::Show});
    }
    void OnActivated() override { Show(); }
    CheckBox& Switch() const { return *Object()->Get<CheckBox>(); }
    static bool IsOn() { return SocialServicesConnection::isInstanceConnected() || GPGManager::IsSigningIn(); }
    void Show() { Switch().SetValue(IsOn()); }
    void Change() {
        if (Switch().Value() == IsOn()) return;
        SocialServicesConnection& connection = SocialServicesConnection::instance();
        Switch().Value() ? connection.Connect() : connection.Disconnect();
    }

    DESCRIBE(GameServiceSwitch, (Component), ())
};
