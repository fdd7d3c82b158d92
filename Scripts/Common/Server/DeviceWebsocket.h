#pragma once
#include <deque>
#include <mutex>

#include "Engine/Network/WebSocket.h"
#include "Lumo.Client.Mediator/SocketAdapter.h"

// The session client's connection. Its socket works on a thread of its own; what arrives waits here.
class DeviceWebsocket : public Lumo::Client::Mediator::SocketAdapter {
public:
    explicit DeviceWebsocket(const std::string& url) : SocketAdapter(url) {}
    ~DeviceWebsocket() override { Close(); }

    std::string Error() const override;
    bool IsConnected() const override;
    void Send(const std::string& bytes) override;
    std::optional<std::string> Recv() override;
    void Close() override { _socket = nullptr; }
    bool Connect() override;

private:
    struct State {  // shared with the socket's thread
        mutable std::mutex lock;
        std::deque<std::string> messages;
        std::string error;
        bool connected = false;
    };
    std::shared_ptr<State> _state = std::make_shared<State>();
    std::unique_ptr<WebSocket> _socket;
};
