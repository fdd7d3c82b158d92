/*
 * Passes messages between a session client and a socket that reports from a thread of its own. The
 * socket's handlers write only into the shared State, and Error, IsConnected and Recv read it
 * under the same lock.
 */
#include "DeviceWebsocket.h"

bool DeviceWebsocket::Connect() {
    // Each handler owns a share of the State and knows nothing of this object, so one that still
    // runs during Close writes into living memory.
    const auto change = [state = _state](auto deed) {
        return [state, deed](auto... arguments) {
            const std::lock_guard guard(state->lock);
            deed(*state, std::move(arguments)...);
        };
    };
    _socket = std::make_unique<WebSocket>(CurrentURL);
    _socket->onOpen = change([](State& state) { state.connected = true; });
    _socket->onMessage = change([](State& state, std::string text) { state.messages.push_back(std::move(text)); });
    _socket->onError = change([](State& state, std::string error) { state.error = std::move(error); });
    _socket->onClose = change([](State& state) { state.connected = false; });
    _socket->Connect();
    // True says only that the attempt has begun; IsConnected turns true with onOpen.
    return true;
}

std::string DeviceWebsocket::Error() const {
    const std::lock_guard guard(_state->lock);
    return _state->error;
}
bool DeviceWebsocket::IsConnected() const {
    const std::lock_guard guard(_state->lock);
    return _state->connected;
}
void DeviceWebsocket::Send(const std::string& bytes) {
    if (_socket) _socket->Send(bytes);
}
std::optional<std::string> DeviceWebsocket::Recv() {
    const std::lock_guard guard(_state->lock);
    if (_state->messages.empty()) return {};
    std::string message = std::move(_state->messages.front());
    _state->messages.pop_front();
    return message;
}
