#pragma once
#include "Engine/Interface/CheckBox.h"
#include "SocialServicesConnection.h"

// Lets the switch beside it link the player to the game service, and shows whether he is linked.
class GameServiceSwitch : public Component {
    void OnCreated() override {
        Switch().onChange.Add({this, &GameServiceSwitch::Change});
        using Connection = SocialServicesConnection;
        for (HandlerList<>* const news : {&Connection::onConnectSuccess, &Connection::onConnectFailed})
            news->Add({this, &GameServiceSwitch::Show});
    }
    void OnActivated() override { Show(); }
    CheckBox& Switch() const { return *Object()->Get<CheckBox>(); }
    void Show() { Switch().SetValue(SocialServicesConnection::isInstanceConnected()); }
    void Change() {
        if (Switch().Value() == SocialServicesConnection::isInstanceConnected()) return;
        SocialServicesConnection& connection = SocialServicesConnection::instance();
        Switch().Value() ? connection.Connect() : connection.Disconnect();
    }

    DESCRIBE(GameServiceSwitch, (Component), ())
};
