#include "Server.h"

#include <poll.h>
#include <sys/resource.h>

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/strand.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <thread>

#include "Dal/DAL/Transport/DataTransportTask.h"
#include "Dal/DAL/Transport/OwnWords.h"
#include "FormLimits.h"
#include "ListenAddresses.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::use_awaitable;
using namespace std::chrono_literals;

static constexpr auto patienceForGreeting = 10s, patience = 60s, patienceWithinRequest = 10s;

// As many as the system allows, up to what fits into the memory; some files are needed for other things.
static size_t MostConnections() {
    static const size_t most = [] {
        rlimit files{};
        getrlimit(RLIMIT_NOFILE, &files);
        files.rlim_cur = files.rlim_max;
        setrlimit(RLIMIT_NOFILE, &files);
        constexpr rlim_t forOthers = 40, fewest = 10, enough = 5000;
        return size_t(std::clamp(files.rlim_max, forOthers + fewest, forOthers + enough) - forOthers);
    }();
    return most;
}

// Whoever has gone already has no address any more.
static asio::ip::address AddressOf(const asio::ip::tcp::socket& socket) {
    beast::error_code gone;
    return socket.remote_endpoint(gone).address();
}

Server::Connection::Connection(Server& its, asio::ip::tcp::socket socket)
    : server(its), stream(std::move(socket), its._security), from(AddressOf(beast::get_lowest_layer(stream).socket())) {
    const std::lock_guard guard(server._lock);
    Neighbors& neighbors = server._there[from];
    if (neighbors.open.empty()) neighbors.turns = asio::make_strand(server._io);
    turns = neighbors.turns;
    place = neighbors.open.insert(neighbors.open.end(), this);
    server._open++;
}
Server::Connection::~Connection() {
    const std::lock_guard guard(server._lock);
    Leave();
}
void Server::Connection::Touch() {
    const std::lock_guard guard(server._lock);
    if (!place) return;
    std::list<Connection*>& open = server._there.at(from).open;
    open.splice(open.end(), open, *place);
}
void Server::Connection::Leave() {
    if (!place) return;
    const auto neighbors = server._there.find(from);
    neighbors->second.open.erase(*std::exchange(place, {}));
    if (neighbors->second.open.empty()) server._there.erase(neighbors);
    server._open--;
}

// What stands behind an address of this machine itself may ask for more than others.
static bool IsFromHere(const asio::ip::tcp::socket& socket) {
    beast::error_code gone;
    const asio::ip::address its = socket.remote_endpoint(gone).address();
    return !gone && (its.is_loopback() || its == socket.local_endpoint(gone).address());
}

// Where the caller has found us: there he finds all the rest, too.
static std::string HostFor(const asio::ip::tcp::socket& socket) {
    beast::error_code gone;
    const asio::ip::address address = socket.local_endpoint(gone).address();
    return gone || address == asio::ip::address_v4::loopback() ? "localhost" : address.to_string();
}

// The address need not be there just now: whoever has lost his network may have it back later.
static asio::ip::tcp::acceptor OpenDoor(asio::io_context& io, const std::string& address, int port) {
    asio::ip::tcp::acceptor door(io, asio::ip::tcp::v4());
    door.set_option(asio::socket_base::reuse_address(true));
    constexpr int yes = 1;
    setsockopt(door.native_handle(), IPPROTO_IP, IP_FREEBIND, &yes, sizeof yes);
    door.bind({asio::ip::make_address_v4(address), uint16_t(port)});
    door.listen();
    return door;
}
// Any port that is free at one address may be taken at the other.
void Server::Open(const std::string& address, int port, int tries) try {
    _doors.clear();
    for (const std::string& one : ListenAddresses(address))
        _doors.push_back(OpenDoor(_io, one, _doors.empty() ? port : Port()));
} catch (const boost::system::system_error& error) {
    if (port == 0 && tries > 1) return Open(address, port, tries - 1);
    throw std::runtime_error(address + ":" + std::to_string(port) + " can't be had: " + error.code().message());
}

Server::Server(
    const std::string& address, int port, const Certificate& certificate, Sessions& sessions, Handler handler)
    : _sessions(sessions), _handler(std::move(handler)) {
    constexpr int mostTries = 20;
    Open(address, port, mostTries);
    _security.use_certificate_chain_file(certificate.certificateFile);
    _security.use_private_key_file(certificate.keyFile, asio::ssl::context::pem);
}

void Server::Run() {
    for (Door& door : _doors) asio::co_spawn(_io, Accept(door), asio::detached);
    std::vector<std::thread> others;
    for (unsigned i = 1; i < std::max(4u, std::thread::hardware_concurrency()); i++)
        others.emplace_back([this] { _io.run(); });
    _io.run();
}

void Server::Each(std::chrono::seconds pause, std::function<void()> deed) {
    const auto repeat = [](asio::io_context& io, auto pause, std::function<void()> deed) -> Later<void> {
        for (asio::steady_timer timer(io);;) {
            timer.expires_after(pause);
            co_await timer.async_wait(use_awaitable);
            try {
                deed();
            } catch (const std::exception&) {
                // It may succeed the next time.
            }
        }
    };
    asio::co_spawn(_io, repeat(_io, pause, std::move(deed)), asio::detached);
}

Server::Later<void> Server::Accept(Door& door) {
    for (asio::steady_timer timer(_io);;) {
        auto [error, socket] =
            co_await door.async_accept(asio::any_io_executor(asio::make_strand(_io)), asio::as_tuple(use_awaitable));
        MakeRoom();
        if (error) {  // there may be no files left
            timer.expires_after(100ms);
            co_await timer.async_wait(use_awaitable);
            continue;
        }
        const Held connection = std::make_shared<Connection>(*this, std::move(socket));
        // Whoever has hung up needs no answer.
        asio::co_spawn(connection->stream.get_executor(), Serve(connection), asio::detached);
    }
}

void Server::MakeRoom() {
    const std::lock_guard guard(_lock);
    if (_open < MostConnections()) return;
    const auto openOf = [](const auto& neighbors) { return neighbors.second.open.size(); };
    const auto most = std::ranges::max_element(_there, {}, openOf);
    Connection* const quietest = most->second.open.front();
    quietest->Leave();
    asio::post(quietest->stream.get_executor(), [held = quietest->weak_from_this()] {
        if (const Held connection = held.lock()) beast::get_lowest_layer(connection->stream).close();
    });
}

static http::response<http::string_body> Write(const Answer& answer, unsigned version, bool goesOn) {
    http::response<http::string_body> response(http::status(answer.status), version);
    response.set(http::field::content_type, answer.type);
    response.keep_alive(goesOn);
    response.body() = answer.body;
    response.prepare_payload();
    return response;
}

Server::Later<void> Server::Serve(Held connection) {
    using Form = http::basic_dynamic_body<beast::flat_buffer>;  // it takes memory only for what has arrived
    constexpr uint64_t largestForm = 16 << 20;
    constexpr size_t usual = 4096;
    Stream& stream = connection->stream;
    beast::tcp_stream& line = beast::get_lowest_layer(stream);
    line.expires_after(patienceForGreeting);
    co_await stream.async_handshake(asio::ssl::stream_base::server, use_awaitable);

    beast::flat_buffer buffer;
    for (bool goesOn = true; goesOn;) {
        line.expires_after(patience);
        if (!buffer.size()) buffer.commit(co_await stream.async_read_some(buffer.prepare(usual), use_awaitable));
        connection->Touch();
        http::request_parser<Form> parser;
        parser.body_limit(largestForm);
        line.expires_after(patienceWithinRequest);
        auto [error, size] = co_await http::async_read_header(stream, buffer, parser, asio::as_tuple(use_awaitable));
        const auto& asked = parser.get();
        FormMemory::Share memory(_memory, connection->from);
        const std::string_view target(asked.target().data(), asked.target().size());
        const size_t most = FormLimits::Of(Request::Read(target, "").path);
        bool fits = true, isTooLong = false;
        while (!error && !parser.is_done() && (fits = memory.Grow(asked.body().size()))) {
            line.expires_after(patienceWithinRequest);  // a slow one may take its time as long as more comes
            std::tie(error, size) =
                co_await http::async_read_some(stream, buffer, parser, asio::as_tuple(use_awaitable));
            isTooLong = isTooLong || asked.body().size() > most;
            if (isTooLong) parser.get().body().clear();  // he says all before he hears it, or the answer would get lost
        }
        connection->Touch();
        if (!error && fits && websocket::is_upgrade(asked))
            co_return co_await ServeSession(connection, http::request<http::empty_body>(asked.base()));

        std::optional<Answer> answer;
        goesOn = !error && fits && asked.keep_alive();
        if (!fits) answer = {DAL::OwnWords::NoRoomNow, "", "text/plain"};
        else if (error == http::error::body_limit) answer = {413, "", "text/plain"};
        else if (error == http::error::end_of_stream) co_return;
        else if (error && error.category() == make_error_code(http::error::end_of_stream).category())
            answer = {400, "", "text/plain"};
        else if (error) co_return;  // he has hung up, or was silent for too long
        else if (asked.method() != http::verb::get && asked.method() != http::verb::post)
            answer = {405, "", "text/plain"};
        else {
            const asio::const_buffer form = asked.body().cdata();
            Request request = Request::Read(target, {static_cast<const char*>(form.data()), form.size()});
            request.isTooLong = isTooLong;
            for (const char* const note : DAL::Notes::Names)
                for (auto [its, end] = asked.equal_range(note); its != end; ++its)
                    request.notes.emplace_back(note, std::string(its->value()));
            beast::error_code gone;
            request.address = line.socket().remote_endpoint(gone).address().to_string();
            request.isFromHere = IsFromHere(line.socket());
            request.host = HostFor(line.socket());
            request.isGivenUp = [handle = line.socket().native_handle()] {
                pollfd its{handle, POLLRDHUP, 0};
                return poll(&its, 1, 0) > 0;
            };
            answer = co_await asio::co_spawn(connection->turns, _handler(request), use_awaitable);
            // The caller may never read it.
            if (answer && !memory.Grow(answer->body.size())) answer = {DAL::OwnWords::NoRoomNow, "", "text/plain"};
        }
        line.expires_after(patience);
        if (!answer) {
            static const std::string half = "HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\n{\"Err";
            co_await asio::async_write(stream, asio::buffer(half), use_awaitable);
            co_return;
        }
        const http::response<http::string_body> response = Write(*answer, asked.version(), goesOn);
        co_await http::async_write(stream, response, use_awaitable);
    }
}

namespace {
    // A player's session. Messages come from both sides at any time; those to the game leave one after the other.
    template <class Held, class Stream>
    class Session : public std::enable_shared_from_this<Session<Held, Stream>> {
    public:
        explicit Session(Held connection) : _connection(std::move(connection)), socket(_connection->stream) {}

        void Send(std::string frame) {
            asio::post(socket.get_executor(), [self = this->shared_from_this(), frame = std::move(frame)]() mutable {
                constexpr size_t most = 100;
                // The listener reads nothing.
                if (self->_waiting.size() == most) return beast::get_lowest_layer(self->socket).close();
                self->_waiting.push_back(std::move(frame));
                if (self->_waiting.size() == 1) self->SendNext();
            });
        }

    private:
        void SendNext() {
            const auto goOn = [self = this->shared_from_this()](beast::error_code error, size_t) {
                self->_waiting.pop_front();
                if (!error && !self->_waiting.empty()) self->SendNext();
            };
            socket.async_write(asio::buffer(_waiting.front()), goOn);
        }
        Held _connection;
        std::deque<std::string> _waiting;

    public:
        websocket::stream<Stream&> socket;
    };

    // Until the connection ends, however it does.
    struct Presence {
        Sessions& sessions;
        int number;
        ~Presence() { sessions.Leave(number); }
    };
}

Server::Later<void> Server::ServeSession(Held connection, http::request<http::empty_body> request) {
    constexpr size_t largestMessage = 1024;
    // The socket has a patience of its own, and asks whether the other is there.
    beast::get_lowest_layer(connection->stream).expires_never();
    const auto session = std::make_shared<Session<Held, Stream>>(connection);
    auto& socket = session->socket;
    socket.set_option(websocket::stream_base::timeout{patienceForGreeting, patience, true});
    socket.control_callback([&connection](websocket::frame_type, beast::string_view) { connection->Touch(); });
    socket.read_message_max(largestMessage);
    socket.binary(true);
    co_await socket.async_accept(request, use_awaitable);

    const Presence presence{_sessions, _sessions.Enter([session](const std::string& frame) { session->Send(frame); })};
    for (beast::flat_buffer buffer;; buffer.clear()) {
        co_await socket.async_read(buffer, use_awaitable);
        connection->Touch();
        // The accounts may have to say who he is: for that, too, his neighbors take turns.
        const auto ask = [&]() -> Later<std::string> {
            const std::string address = connection->from.to_string();
            co_return _sessions.Answer(presence.number, address, beast::buffers_to_string(buffer.data()));
        };
        const std::string answer = co_await asio::co_spawn(connection->turns, ask, use_awaitable);
        if (!answer.empty()) session->Send(answer);
    }
}
