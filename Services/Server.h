#pragma once
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <functional>
#include <optional>

#include "Certificate.h"
#include "Exchange.h"
#include "Sessions.h"

// Speaks HTTPS and secure WebSockets on this machine's own address. Each connection has a thread.
class Server {
public:
    // Answers a request; none means that the connection breaks off in the middle.
    using Handler = std::function<std::optional<Answer>(const Request& request)>;

    Server(int port, const Certificate& certificate, Sessions& sessions, Handler handler);
    int Port() const { return _acceptor.local_endpoint().port(); }
    void Run();

private:
    using Stream = boost::asio::ssl::stream<boost::asio::ip::tcp::socket>;
    void Serve(Stream stream, boost::asio::io_context& io);
    boost::asio::io_context _io;
    boost::asio::ssl::context _security{boost::asio::ssl::context::tls_server};
    boost::asio::ip::tcp::acceptor _acceptor;
    Sessions& _sessions;
    Handler _handler;
};
