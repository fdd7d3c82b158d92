#pragma once
#include <functional>
#include <memory>
#include <string>

// A connection that carries binary messages both ways. The four callbacks run on its own thread: they only set values
// or queue something. Sending while it is not open sends nothing, and reports an error.
class WebSocket {
public:
    // "ws://host:port/path" or "wss://..."; anything else is refused with an error here.
    explicit WebSocket(const std::string& url);
    ~WebSocket();
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;

    std::function<void()> onOpen;
    std::function<void(std::string)> onMessage;
    std::function<void(std::string)> onError;  // texts hold no digits
    std::function<void()> onClose;

    void Connect();  // does not wait
    void Send(std::string bytes);
    void Close();
    // Waits until what was sent is out, for a second at most; before the process ends.
    static void LetLeave();

    class Connection;

private:
    std::shared_ptr<Connection> _connection;
};
