/*
 * Shows GPGManager's sign-in state on the panels and the button, at creation, after either outcome
 * of a connection and right after Connect.
 */
#include "ConnectionDependedObject.h"

#include "SocialServicesConnection.h"

void ConnectionDependedObject::OnCreated() {
    const auto update = [this] { UpdatePanelsActivity(); };
    SocialServicesConnection::onConnectSuccess.Add({this, update});
    SocialServicesConnection::onConnectFailed.Add({this, update});
    UpdatePanelsActivity();
}
void ConnectionDependedObject::UpdatePanelsActivity() {
    IsConnected = GPGManager::userSigned;
    // Only this panel may be left unset; the other two references are used untested.
    if (_connected) _connected->SetActive(IsConnected);
    _disconnected->SetActive(!IsConnected);
    _connect->SetState(GPGManager::IsSigningIn() ? ButtonState::Disabled : ButtonState::Normal);
}
void ConnectionDependedObject::Connect() {
    SocialServicesConnection::instance().Connect();
    UpdatePanelsActivity();
}
