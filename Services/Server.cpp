#include "Server.h"

#include <boost/asio/post.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <thread>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;

Server::Server(int port, const Certificate& certificate, Sessions& sessions, Handler handler)
    : _acceptor(_io, {asio::ip::address_v4::loopback(), uint16_t(port)}), _sessions(sessions), _handler(std::move(handler)) {
    _security.use_certificate_chain_file(certificate.certificateFile);
    _security.use_private_key_file(certificate.keyFile, asio::ssl::context::pem);
}

void Server::Run() {
    while (true) {
        // What belongs to a connection lives and ends with its thread.
        auto io = std::make_shared<asio::io_context>();
        asio::ip::tcp::socket socket = _acceptor.accept(*io);
        std::thread([this, io, stream = Stream(std::move(socket), _security)]() mutable {
            try {
                Serve(std::move(stream), *io);
            } catch (const std::exception&) {
                // Whoever has hung up needs no answer.
            }
        }).detach();
    }
}

static int Digit(char character) {
    return character >= '0' && character <= '9'   ? character - '0'
           : character >= 'A' && character <= 'F' ? character - 'A' + 10
           : character >= 'a' && character <= 'f' ? character - 'a' + 10
                                                  : 0;
}
static std::string Decode(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] == '%' && i + 2 < text.size()) plain += char(Digit(text[i + 1]) * 16 + Digit(text[i + 2])), i += 2;
        else plain += text[i] == '+' ? ' ' : text[i];
    }
    return plain;
}
static Request Read(std::string_view target, std::string_view form) {
    Request request{Decode(target.substr(1, target.find('?') - 1))};
    while (!form.empty()) {
        const std::string_view pair = form.substr(0, form.find('&'));
        const size_t between = std::min(pair.find('='), pair.size());
        request.fields.emplace_back(Decode(pair.substr(0, between)), Decode(pair.substr(std::min(between + 1, pair.size()))));
        form.remove_prefix(std::min(pair.size() + 1, form.size()));
    }
    return request;
}

// A player's session. Messages come from both sides at any time, so its thread takes one step after the other.
class Session : public std::enable_shared_from_this<Session> {
public:
    Session(asio::io_context& io, asio::ssl::stream<asio::ip::tcp::socket>& stream) : _io(io), _socket(stream) {}

    template <class HttpRequest>
    void Run(const HttpRequest& request) {
        _socket.accept(request);
        _socket.binary(true);
        Listen();
        _io.run();
    }
    void Send(std::string frame) {
        asio::post(_io, [self = shared_from_this(), frame = std::move(frame)]() mutable {
            self->_waiting.push_back(std::move(frame));
            if (self->_waiting.size() == 1) self->SendNext();
        });
    }

private:
    void Listen() {
        _socket.async_read(_buffer, [this](beast::error_code error, size_t) {
            if (error) return _io.stop();
            const std::string answer = Sessions::Answer(beast::buffers_to_string(_buffer.data()));
            _buffer.clear();
            if (!answer.empty()) Send(answer);
            Listen();
        });
    }
    void SendNext() {
        _socket.async_write(asio::buffer(_waiting.front()), [this](beast::error_code error, size_t) {
            if (error) return _io.stop();
            _waiting.pop_front();
            if (!_waiting.empty()) SendNext();
        });
    }

    asio::io_context& _io;
    websocket::stream<asio::ssl::stream<asio::ip::tcp::socket>&> _socket;
    beast::flat_buffer _buffer;
    std::deque<std::string> _waiting;
};

// Until the connection ends, however it does.
struct Presence {
    Sessions& sessions;
    int number;
    ~Presence() { sessions.Leave(number); }
};

void Server::Serve(Stream stream, asio::io_context& io) {
    constexpr uint64_t largestForm = 16 << 20;
    stream.handshake(asio::ssl::stream_base::server);
    beast::flat_buffer buffer;
    while (true) {
        http::request_parser<http::string_body> parser;
        parser.body_limit(largestForm);
        http::read(stream, buffer, parser);
        const auto& asked = parser.get();
        if (websocket::is_upgrade(asked)) {
            const auto session = std::make_shared<Session>(io, stream);
            const int number = _sessions.Enter([session](const std::string& frame) { session->Send(frame); });
            const Presence presence{_sessions, number};
            return session->Run(asked);
        }

        const std::string_view target(asked.target().data(), asked.target().size());
        const std::optional<Answer> answer = _handler(Read(target, asked.body()));
        if (!answer) {
            asio::write(stream, asio::buffer(std::string("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\n{\"Err")));
            return stream.next_layer().close();
        }
        http::response<http::string_body> response(http::status(answer->status), asked.version());
        response.set(http::field::content_type, answer->type);
        response.keep_alive(asked.keep_alive());
        response.body() = answer->body;
        response.prepare_payload();
        http::write(stream, response);
        if (!asked.keep_alive()) return;
    }
}
