/*
 * Keeps one connection to the session server going by means of two routines. Registration creates
 * a socket, waits until it connects, sends the registration and starts ReceivingMessages, which
 * polls for messages and calls StartService again when the connection is lost. Both carry the turn
 * they were started with and end once _turn has moved on.
 */
#include "SessionApi.h"

#include "SessionEvents.h"

using namespace Lumo::Client::Mediator;

void SessionApi::StartService() { Settings::StartRoutine(Registration(++_turn)); }

void SessionApi::StopService(Protocol::ExitType exitStatus) {
    if (_webSocket) _webSocket->Send(Protocol::WriteExit(exitStatus));
    _status = ConnectStatus::NotConnect;
    if (_webSocket && !_webSocket->IsConnected()) return;  // one that still connects goes on
    Settings::StopAllRoutines();
    if (_webSocket) _webSocket->Close();
}

void SessionApi::SetStatus(Protocol::PlayerStatus status) {
    if (Settings::StatusSendEnable && _webSocket) _webSocket->Send(Protocol::WriteStatus(status));
}

Routine SessionApi::Registration(int turn) {
    constexpr float look = 5;
    constexpr int mostLooks = 10;
    // Held by the routine itself, as a newer start may replace _webSocket during a wait; each
    // routine closes only its own socket.
    const std::shared_ptr<SocketAdapter> socket = Settings::SocketCreator ? Settings::SocketCreator() : nullptr;
    _webSocket = socket;
    _status = ConnectStatus::Connecting;
    if (!socket) {
        Settings::Error("webSocket is null");
        co_return;
    }
    socket->Connect();
    for (int looks = 0; !socket->IsConnected() && socket->Error().empty(); looks++) {
        co_await RealSeconds(look);
        if (turn != _turn) co_return socket->Close();
        // Counts the looks since the last Connect: eleven waits of 5 s pass, so a new attempt
        // begins after about 55 s.
        if (looks < mostLooks) continue;
        looks = -1;
        socket->Connect();
    }

    const std::optional<std::string> registration = Protocol::WriteRegistration(RegistrationInfo);
    if (!registration) Settings::Error("The session's token does not fit into a registration");
    if (!socket->Error().empty()) Settings::Error("Error: " + socket->Error());
    if (!registration || !socket->IsConnected()) {
        _status = ConnectStatus::NotConnect;
        SessionEvents::OnConnectionFail();
        co_return;
    }
    socket->Send(*registration);
    SessionEvents::OnConnectionComplete();
    // Must be set before the next routine starts, because its loop ends at once under any other
    // status.
    _status = ConnectStatus::ReceivingMessages;
    Settings::StartRoutine(ReceivingMessages(turn));
}

Routine SessionApi::ReceivingMessages(int turn) {
    const std::shared_ptr<SocketAdapter> socket = _webSocket;
    while (turn == _turn && _status == ConnectStatus::ReceivingMessages) {
        const std::optional<std::string> message = socket->Recv();
        if (message) {
            SessionEvents::ReadEvent(*message);
        } else if (!socket->IsConnected()) {
            _status = ConnectStatus::NotConnect;
            Settings::Error("Disconnect session ");
            Settings::Error("Error session: " + socket->Error());
            socket->Close();
            // Raises the turn and begins with a new socket, so this routine has to end here.
            StartService();
            co_return;
        }
        co_await RealSeconds(Settings::ReceivingMessagesTimeout);
    }
    socket->Close();
}
