#pragma once
#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/http/message.hpp>
#include <functional>
#include <list>
#include <map>
#include <mutex>
#include <optional>

#include "Certificate.h"
#include "Exchange.h"
#include "FormMemory.h"
#include "Sessions.h"

// Speaks HTTPS and secure WebSockets where others reach this machine, and at 127.0.0.1 with its own games. A few
// threads serve any number of connections; one that is silent for long is closed. A connection costs its caller
// nothing, so all who come from one address share one thread at a time and a part of the memory, and whose address has
// most connections gives one up when there is no room for another.
class Server {
public:
    template <class T>
    using Later = boost::asio::awaitable<T>;
    // Answers a request; none means that the connection breaks off in the middle. It may wait with co_await.
    using Handler = std::function<Later<std::optional<Answer>>(const Request& request)>;

    Server(const std::string& address, int port, const Certificate& certificate, Sessions& sessions, Handler handler);
    int Port() const { return _doors[0].local_endpoint().port(); }
    void Each(std::chrono::seconds pause, std::function<void()> deed);  // does it again and again
    void Run();

private:
    using Stream = boost::asio::ssl::stream<boost::beast::tcp_stream>;
    struct Connection;
    // Those who come from one address.
    struct Neighbors {
        boost::asio::any_io_executor turns;  // in which they are answered
        std::list<Connection*> open;         // in the order of their last sign of life
    };
    struct Connection : std::enable_shared_from_this<Connection> {
        Server& server;
        Stream stream;
        const boost::asio::ip::address from;
        boost::asio::any_io_executor turns;
        std::optional<std::list<Connection*>::iterator> place;  // among its neighbors; none when it had to make room

        Connection(Server& server, boost::asio::ip::tcp::socket socket);
        ~Connection();
        void Touch();
        void Leave();
    };
    using Held = std::shared_ptr<Connection>;

    using Door = boost::asio::ip::tcp::acceptor;
    void Open(const std::string& address, int port, int tries);
    Later<void> Accept(Door& door);
    void MakeRoom();
    Later<void> Serve(Held connection);
    Later<void> ServeSession(Held connection, boost::beast::http::request<boost::beast::http::empty_body> request);

    boost::asio::io_context _io;
    boost::asio::ssl::context _security{boost::asio::ssl::context::tls_server};
    std::vector<Door> _doors;  // one for each address; they have the same port
    Sessions& _sessions;
    Handler _handler;
    FormMemory _memory;
    std::mutex _lock;
    std::map<boost::asio::ip::address, Neighbors> _there;
    size_t _open = 0;  // connections of all of them
};
