#include "ConnectionDependedObject.h"

#include "SocialServicesConnection.h"

void ConnectionDependedObject::OnCreated() {
    using Connection = SocialServicesConnection;
    for (HandlerList<>* const news : {&Connection::onConnectSuccess, &Connection::onConnectFailed})
        news->Add({this, [this] { UpdatePanelsActivity(); }});
    UpdatePanelsActivity();
}
void ConnectionDependedObject::UpdatePanelsActivity() {
    IsConnected = GPGManager::userSigned;
    if (_connected) _connected->SetActive(IsConnected);
    _disconnected->SetActive(!IsConnected);
    _connect->SetState(GPGManager::IsSigningIn() ? ButtonState::Disabled : ButtonState::Normal);
}
void ConnectionDependedObject::Connect() {
    SocialServicesConnection::instance().Connect();
    UpdatePanelsActivity();
}
