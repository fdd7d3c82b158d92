/*
 * Runs each WebSocket connection on an asio loop with a thread of its own. Connect starts a chain
 * of asynchronous steps: resolve, connect, TLS where wanted, the WebSocket handshake, then reading
 * without end. Send and Close only post work to that loop, so the connection's state needs no
 * lock. Connection keeps the state, the queue and the callbacks, while Over does the transport for
 * plain and TLS streams alike. A failed step ends in Fail, after which the loop runs dry and the
 * thread lets go of the connection.
 */
#include "WebSocket.h"

#include <openssl/crypto.h>

#include <algorithm>
#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <thread>

#include "Engine/Describe/Type.h"
#include "Engine/Time/Helpers.h"
#include "Http.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
using boost::system::error_code;

namespace {
    // One MiB, for messages that come in; those sent are not measured.
    constexpr size_t LargestMessage = 1 << 20;

    struct Address {
        bool secure;
        std::string host, port, path;
    };
    Address Parse(const std::string& url) {
        const size_t scheme = url.find("://");
        const std::string protocol = url.substr(0, scheme);
        if (scheme == url.npos || (protocol != "ws" && protocol != "wss"))
            throw BadValue("Unsupported protocol: " + protocol);
        const size_t begin = scheme + 3, slash = std::min(url.find('/', begin), url.size());
        const std::string authority = url.substr(begin, slash - begin);
        const size_t colon = authority.rfind(':');
        const bool secure = protocol == "wss";
        std::string port = secure ? "443" : "80";
        if (colon != authority.npos) port = authority.substr(colon + 1);
        return {secure, authority.substr(0, colon), port, slash < url.size() ? url.substr(slash) : "/"};
    }
}

// Sockets may still talk while the program ends, so their library must not clean up behind them.
static const int staysToTheEnd = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);

// What runs on the socket's own thread. It holds itself until the connection has ended.
class WebSocket::Connection : public std::enable_shared_from_this<Connection> {
public:
    explicit Connection(Address address) : _address(std::move(address)), _resolver(_io) {}
    virtual ~Connection() = default;
    static std::shared_ptr<Connection> Make(const Address& address);
    using Held = std::shared_ptr<char>;
    static inline const Held _sending = std::make_shared<char>();  // held by each message until it is out or given up

    // Callbacks are copied here, so setting them on the WebSocket later changes nothing, and they
    // can outlive it. The resolving must begin before the loop runs: a loop without work returns
    // at once. The steps capture a bare this, because the thread holds the connection until the
    // loop has returned.
    void Run(const WebSocket& callbacks) {
        _onOpen = callbacks.onOpen;
        _onMessage = callbacks.onMessage;
        _onError = callbacks.onError;
        _onClose = callbacks.onClose;
        _resolver.async_resolve(_address.host, _address.port, [this](error_code error, const auto& hosts) {
            if (error) return Fail(error);
            Connect(hosts);
        });
        Helpers::DoApart([self = shared_from_this()] { self->_io.run(); });
    }
    void Send(std::string bytes) {
        if (_io.stopped()) return Report("the socket is not open");
        // Held by the thread alone: what waits here after its end would keep the connection for ever.
        asio::post(_io, [weak = weak_from_this(), bytes = std::move(bytes), held = _sending]() mutable {
            // Needs no check: handlers run only inside the loop, and as long as it runs the thread
            // holds the connection.
            const auto self = weak.lock();
            if (!self->_open) return self->Report("the socket is not open");
            self->_unsent.emplace_back(std::move(bytes), std::move(held));
            // Only one write may be under way on a stream. A single entry means none is; otherwise
            // Written goes on with the next.
            if (self->_unsent.size() == 1) self->Write();
        });
    }
    // Before the opening this breaks off whatever step is under way. Once open, messages already
    // queued go out first, and Written then takes leave after the last.
    void Close() {
        asio::post(_io, [weak = weak_from_this()] {
            const auto self = weak.lock();
            self->_closing = true;
            if (!self->_open) self->Drop();
            else if (self->_unsent.empty()) self->Leave();  // else when the last message is out
        });
    }

protected:
    virtual void Connect(const asio::ip::tcp::resolver::results_type& hosts) = 0;
    virtual void Write() = 0;
    virtual void Leave() = 0;  // closes politely
    virtual void Drop() = 0;   // at once

    void Opened() {
        // Close may have come while the handshake was finishing. The read that follows then fails
        // on the closed socket and leads to Fail.
        if (_closing) return Drop();
        _open = true;
        if (_onOpen) _onOpen();
    }
    void Received(std::string message) {
        if (_onMessage) _onMessage(std::move(message));
    }
    void Written() {
        // The message can go only now, as the write was reading from it. Others added behind it
        // meanwhile do not move it, since a deque keeps its elements in place.
        _unsent.pop_front();
        if (!_unsent.empty()) Write();
        else if (_closing) Leave();
    }
    // The common end, also for a connection that never opened. A close by agreement and operations
    // cancelled here are not reported as errors. A read and a write may both fail, but onClose is
    // called once.
    void Fail(error_code error) {
        if (error != beast::websocket::error::closed && error != asio::error::operation_aborted)
            Report(error.message());
        if (!std::exchange(_ended, true) && _onClose) _onClose();
        _open = false;
        _unsent.clear();
        Drop();
    }
    void Report(std::string text) {
        std::erase_if(text, [](char c) { return c >= '0' && c <= '9'; });
        if (_onError) _onError(text);
    }

    Address _address;
    // Stands before the resolver and in the base of the sockets: members go in reverse order, and
    // both must be gone before their loop.
    asio::io_context _io;
    asio::ip::tcp::resolver _resolver;
    std::deque<std::pair<std::string, Held>> _unsent;

private:
    std::function<void()> _onOpen, _onClose;
    std::function<void(std::string)> _onMessage, _onError;
    bool _open = false, _closing = false, _ended = false;
};

namespace {
    // The extra argument is the TLS context; a plain stream takes none.
    template <class Stream>
    class Over final : public WebSocket::Connection {
    public:
        template <class... More>
        explicit Over(const Address& address, More&... more) : Connection(address), _socket(_io, more...) {
            _socket.binary(true);
            _socket.read_message_max(LargestMessage);
            _socket.set_option(beast::websocket::stream_base::timeout::suggested(beast::role_type::client));
        }

    private:
        void Connect(const asio::ip::tcp::resolver::results_type& hosts) override {
            // Ten seconds for the connecting as a whole, not for each address of the host.
            beast::get_lowest_layer(_socket).expires_after(std::chrono::seconds(10));
            beast::get_lowest_layer(_socket).async_connect(hosts, [this](error_code error, const auto&) {
                if (error) return Fail(error);
                // From here the WebSocket stream's own timeouts count. The ten seconds would
                // otherwise run on and cut an open connection.
                beast::get_lowest_layer(_socket).expires_never();
                Secure();
            });
        }
        void Secure() {
            // Decided at compile time, because a plain stream has no TLS layer for the other
            // branch to use.
            if constexpr (std::is_same_v<Stream, beast::tcp_stream>) {
                Greet();
            } else {
                auto& secure = _socket.next_layer();
                // Tells the server which name is meant, so that one with several hosts can show
                // the right certificate; it must be set before the handshake.
                SSL_set_tlsext_host_name(secure.native_handle(), _address.host.c_str());
                secure.set_verify_mode(asio::ssl::verify_peer);
                // Checking the chain alone would accept a valid certificate of some other host.
                secure.set_verify_callback(asio::ssl::host_name_verification(_address.host));
                const auto goOn = [this](error_code error) { error ? Fail(error) : Greet(); };
                secure.async_handshake(asio::ssl::stream_base::client, goOn);
            }
        }
        void Greet() {
            _socket.async_handshake(_address.host + ":" + _address.port, _address.path, [this](error_code error) {
                if (error) return Fail(error);
                Opened();
                Read();
            });
        }
        // One read is kept waiting at all times while open: pings and the other side's close are
        // handled only within it. The buffer is emptied before the next read, which would
        // otherwise append to the old message.
        void Read() {
            _socket.async_read(_received, [this](error_code error, size_t) {
                if (error) return Fail(error);
                Received(beast::buffers_to_string(_received.data()));
                _received.consume(_received.size());
                Read();
            });
        }
        // The buffer only points into the first queued message, so that one must stay until
        // Written.
        void Write() override {
            _socket.async_write(asio::buffer(_unsent.front().first),
                [this](error_code error, size_t) { error ? Fail(error) : Written(); });
        }
        void Leave() override {
            _socket.async_close(beast::websocket::close_code::normal, [this](error_code) { Drop(); });
        }
        // Closing makes pending steps end as cancelled, and with none left the loop returns. Fail
        // and Leave may both come here; a second time does nothing more.
        void Drop() override {
            _resolver.cancel();
            beast::get_lowest_layer(_socket).close();
        }

        beast::websocket::stream<Stream> _socket;
        beast::flat_buffer _received;
    };

    struct SecureContext {
        asio::ssl::context context{asio::ssl::context::tls_client};
        SecureContext() {
            context.set_default_verify_paths();
            if (!Http::TrustedCertificates().empty()) {
                error_code ignored;  // without the file nothing more is trusted, and the handshake says so
                context.load_verify_file(Http::TrustedCertificates(), ignored);
            }
        }
    };
}

std::shared_ptr<WebSocket::Connection> WebSocket::Connection::Make(const Address& address) {
    if (!address.secure) return std::make_shared<Over<beast::tcp_stream>>(address);
    SecureContext secure;  // anew: whom to trust may have changed; the stream keeps what it needs of it
    return std::make_shared<Over<asio::ssl::stream<beast::tcp_stream>>>(address, secure.context);
}

WebSocket::WebSocket(const std::string& url) : _connection(Connection::Make(Parse(url))) {}
// Only asks and does not wait. The connection's thread may still send what is queued and call the
// callbacks after this object is gone, so they must not rely on it.
WebSocket::~WebSocket() { Close(); }
void WebSocket::Connect() { _connection->Run(*this); }
void WebSocket::Send(std::string bytes) { _connection->Send(std::move(bytes)); }
void WebSocket::Close() { _connection->Close(); }
void WebSocket::LetLeave() {
    // One count is the static member's own; each further one is a message of some connection, not
    // just of one. A thousand rounds of a millisecond make about a second.
    for (int i = 0; i < 1000 && Connection::_sending.use_count() > 1; i++)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}
