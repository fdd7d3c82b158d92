#pragma once
#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/message.hpp>
#include <boost/beast/http/string_body.hpp>
#include <functional>
#include <list>
#include <mutex>
#include <optional>

#include "Certificate.h"
#include "Exchange.h"
#include "Sessions.h"

// Speaks HTTPS and secure WebSockets on one of this machine's addresses. A few threads serve any number of connections; one that is silent
// for long is closed, and where there is no room for another, the one that has been silent longest.
class Server {
public:
    template <class T>
    using Later = boost::asio::awaitable<T>;
    // Answers a request; none means that the connection breaks off in the middle. It may wait with co_await.
    using Handler = std::function<Later<std::optional<Answer>>(const Request& request)>;

    Server(const std::string& address, int port, const Certificate& certificate, Sessions& sessions, Handler handler);
    int Port() const { return _acceptor.local_endpoint().port(); }
    void Each(std::chrono::seconds pause, std::function<void()> deed);  // does it again and again
    void Run();

private:
    using Stream = boost::asio::ssl::stream<boost::beast::tcp_stream>;
    // An open connection. It has its place among the others, in the order of their last sign of life.
    struct Connection : std::enable_shared_from_this<Connection> {
        Server& server;
        Stream stream;
        std::list<Connection*>::iterator place;

        Connection(Server& server, boost::asio::ip::tcp::socket socket);
        ~Connection();
        void Touch();
    };
    using Held = std::shared_ptr<Connection>;

    Later<void> Accept();
    void MakeRoom();
    Later<void> Serve(Held connection);
    Later<void> ServeSession(Held connection, boost::beast::http::request<boost::beast::http::string_body> request);

    boost::asio::io_context _io;
    boost::asio::ssl::context _security{boost::asio::ssl::context::tls_server};
    boost::asio::ip::tcp::acceptor _acceptor;
    Sessions& _sessions;
    Handler _handler;
    std::mutex _lock;
    std::list<Connection*> _open;
};
