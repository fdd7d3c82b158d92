/*
 * Runs the services as a program: main reads the options, prepares the data folder, opens the
 * accounts and serves requests. Server gives each request to Services::Handle, which sends control
 * requests of this machine to Control, and the others past the faults to AnswerWell, where the
 * backend or a file of the content answers. Both paths share the faults: Control adds and clears
 * what AnswerWithFaults takes. The order in main matters: the folder is made private before the
 * logs and accounts are opened, and the accounts are healed before the backend gets them.
 */
#include <sys/stat.h>

#include <boost/asio/ip/address_v4.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/this_coro.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>

#include "Backend.h"
#include "Content.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Files.h"
#include "Engine/Log/CrashLog.h"
#include "Engine/Log/Log.h"
#include "Engine/Program/Lifeline.h"
#include "Engine/Text/Text.h"
#include "Faults.h"
#include "Folders.h"
#include "RequestLog.h"
#include "SecondCopy.h"
#include "Server.h"

static const char* const help = R"(The services that the game needs, on this machine.
  --data DIR           where accounts, certificate and log are kept
  --port N             0: any that is free
  --rooms N            the port of the rooms, which are a program of their own
  --chat N             the port of the chat, another one; 0: there is none, as when nothing is said
  --listen ADDRESS     one of this machine's: other machines reach them there too; 127.0.0.1, unless said
  --while FILE         ends by itself when nobody holds a lock on that file any more
  --fault "KIND ROUTE [TIMES] [SECONDS]"
                       what goes wrong: delay, late, 404, 500, 1000 (signed out), blank, nonsense, cut or older (they
                       don't know the route); * is any route
While they run, from this machine a POST to /control/fault with the field "fault" adds one, /control/clear ends all,
/control/time with the field "time" tells games another time, and /control/frame with the field "hex" sends a message
to all who are signed in.
)";

namespace {
    struct Options {
        std::string data = "Data", address = "127.0.0.1";
        int port = 4441, rooms = 4442, chat = 0;
        std::vector<Faults::Fault> faults;
    };
    std::string AddressOf(const std::string& text) {
        boost::system::error_code wrong;
        const auto address = boost::asio::ip::make_address_v4(text, wrong);
        return wrong ? throw BadValue("\"" + text + "\" is no address, such as 192.168.0.12") : address.to_string();
    }
    // --while takes effect here at once, through Lifeline; the other options wait until main uses
    // them. --fault may be given several times, and the faults keep their order.
    Options ReadOptions(int count, char** arguments) {
        Options options;
        for (int i = 1; i + 1 < count; i += 2) {
            const std::string name = arguments[i], value = arguments[i + 1];
            if (name == "--data") options.data = value;
            else if (name == "--port") options.port = Value(value).As<uint16_t>();
            else if (name == "--rooms") options.rooms = Value(value).As<uint16_t>();
            else if (name == "--chat") options.chat = Value(value).As<uint16_t>();
            else if (name == "--listen") options.address = AddressOf(value);
            else if (name == "--while") Lifeline::Follow(value);
            else if (name == "--fault") options.faults.push_back(Faults::Read(value));
            else throw BadValue("there is no option " + name + "; see --help");
        }
        return options;
    }

    // "0aff" becomes the two bytes 10 and 255. A single digit left at the end is dropped. Where
    // stoi finds no number it throws, which Control answers with 400.
    std::string FromHex(const std::string& text) {
        std::string bytes;
        for (size_t i = 0; i + 1 < text.size(); i += 2) bytes += char(std::stoi(text.substr(i, 2), nullptr, 16));
        return bytes;
    }

    DateTime ReadTime(const std::string& text) {
        if (text.empty()) return DateTime::Universal();
        const std::optional<DateTime> time = DateTime::Read(text, "yyyy-MM-dd HH:mm:ss");
        return time ? *time : throw BadValue("a time is \"2026-12-31 18:00:00\"");
    }

    // Their second copy would have replaced them if it were whole.
    std::string TellDamage(const std::string& folder) {
        return "The accounts are damaged, and so is their second copy. Put an older \"accounts.db\" into " + folder +
            ", or delete \"accounts.db\" and \"accounts.db.copy\" there: then everybody begins anew.";
    }

    // Nobody else on this machine reads what the services keep. A
    // log that others could read is of a time when it told secrets.
    void KeepPrivate(const std::filesystem::path& folder) {
        using std::filesystem::perms;
        // Holds for the whole process from here on: files that it creates later are for their
        // owner alone. So this must come before the logs and the accounts are opened.
        umask(077);
        std::filesystem::create_directories(folder);
        const std::filesystem::path log = folder / "services.log";
        std::error_code none;
        // A log that isn't there has perms::unknown, in which all these bits are set; removing it
        // then does nothing.
        const perms its = std::filesystem::status(log, none).permissions();
        if ((its & (perms::group_read | perms::others_read)) != perms::none) std::filesystem::remove(log, none);
        // The umask doesn't change files that exist already, so these are narrowed one by one. A
        // missing one only sets the error code, which is ignored.
        for (const char* const name : {"accounts.db", "accounts.db-wal", "accounts.db-shm"})
            std::filesystem::permissions(folder / name, perms::owner_read | perms::owner_write, none);
    }

    // All of the services together: first what goes wrong on purpose, then who answers.
    class Services {
    public:
        explicit Services(const Options& options)
            : _backend(options.data + "/accounts.db", DAL::ServerKey::Keep()),
              _copy(options.data + "/accounts.db"),
              _log(options.data + "/services.log") {
            for (const Faults::Fault& fault : options.faults) _faults.Add(fault);
            _backend.version = Text::Trim(Resources::ReadFile(BUILT_CONTENT "/match-number.txt"));
        }
        // Made before _backend, as members are built in the order in which they stand. The lambda
        // keeps only the pointer, so nobody may be looked up through it until the constructor is
        // done.
        Sessions sessions{
            [this](const std::string& token, const std::string& address) { return _backend.Look(token, address); }};

        // The request is only referred to, even while a fault waits: it must live until this
        // coroutine has ended.
        Server::Later<std::optional<Answer>> Handle(const Request& request) {
            const auto begin = std::chrono::steady_clock::now();
            // From another machine, such a path is treated like any other. Control requests meet
            // no faults, so "delay * 1000 5" can't hold up the request that clears it.
            const bool isControl = request.isFromHere && request.path.starts_with("control/");
            const std::optional<Answer> answer = isControl ? Control(request) : co_await AnswerWithFaults(request);
            const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - begin;
            // Status 0 in the log means that there was no answer at all, as after a cut. The time
            // includes the wait of a fault.
            _log.Write(request, answer ? answer->status : 0, took.count());
            co_return answer;
        }
        void RenewCopy() {
            _copy.Renew();
            if (_copy.HasFoundDamage()) _backend.KeepNothingMore();
        }

    private:
        Answer Control(const Request& request) {
            try {
                // Read throws before Add is reached, so a wrong sentence leaves the list as it
                // was.
                if (request.path == "control/fault") _faults.Add(Faults::Read(request.Field("fault")));
                else if (request.path == "control/clear") _faults.Clear();
                else if (request.path == "control/time") _backend.SetTime(ReadTime(request.Field("time")));
                else if (request.path == "control/frame") sessions.SendToAll(FromHex(request.Field("hex")));
                else return {404, help, "text/plain"};
                return {200, "done", "text/plain"};
            } catch (const std::exception& error) {
                return {400, error.what(), "text/plain"};
            }
        }

        Server::Later<std::optional<Answer>> AnswerWithFaults(const Request& request) {
            const std::optional<Faults::Fault> fault = _faults.Take(request.path);
            if (!fault) co_return AnswerWell(request);
            switch (fault->kind) {
                case Faults::Kind::Older: {
                    Request newer = request;
                    newer.path = "api/Newer";
                    co_return AnswerWell(newer);
                }
                case Faults::Kind::Late:
                case Faults::Kind::Delay: {
                    std::optional<Answer> answer;
                    // Late carries the request out first and holds back only its answer, so its
                    // changes are made while the one who asked still waits. Delay leaves the
                    // answer empty and begins after the wait.
                    if (fault->kind == Faults::Kind::Late) answer = AnswerWell(request);
                    // 2.5 seconds become 2500 milliseconds; less than 0 counts as 0, and more than
                    // an hour as one hour.
                    const std::chrono::milliseconds wait(int64_t(std::clamp(fault->seconds, 0., 3600.) * 1000));
                    boost::asio::steady_timer timer(co_await boost::asio::this_coro::executor, wait);
                    co_await timer.async_wait(boost::asio::use_awaitable);
                    co_return answer ? *answer : AnswerWell(request);
                }
                case Faults::Kind::NotFound:
                    co_return Answer{404, ""};
                case Faults::Kind::Broken:
                    co_return Answer{500, ""};
                case Faults::Kind::SignedOut:
                    // The status is 200, unlike the two above: only the body tells of the error.
                    // From NotFound down to Cut the backend isn't called, so nothing that was
                    // asked for is done.
                    co_return Answer{200, R"({"Error":1000})"};
                case Faults::Kind::Blank:
                    co_return Answer{200, "  "};
                case Faults::Kind::Nonsense:
                    co_return Answer{200, "<html>Welcome to the hotel</html>"};
                case Faults::Kind::Cut:
                    break;
            }
            co_return std::nullopt;
        }
        // The try spans the whole method: a std::exception is logged with the path, and whoever
        // asked gets a 500 without the reason.
        Answer AnswerWell(const Request& request) try {
            return _backend.IsRoute(request.path) ? _backend.Call(request) : Content::File(request.path, request.host);
        } catch (const std::exception& error) {
            Log::Error(request.path + " can't be answered: " + error.what());
            return {500, ""};
        }

        Backend _backend;
        SecondCopy _copy;
        Faults _faults;
        RequestLog _log;
    };
}

int main(int count, char** arguments) {
    if (count == 2 && std::string(arguments[1]) == "--help") {
        std::fputs(help, stdout);
        return 0;
    }
    std::signal(SIGPIPE, SIG_IGN);  // whoever started them may have stopped listening
    Options options;
    try {
        options = ReadOptions(count, arguments);
        Files::SetFolder(options.data);
        KeepPrivate(options.data);
        Log::OpenFile(options.data + "/errors.log");
        Log::SetShown(false);  // whoever starts them reads one line: where they are, or why not
        CrashLog::Begin(options.data + "/errors.log", "The accounts", BUILT_CONTENT "/match-number.txt");
        Resources::AddFolder(ASSETS);

        SecondCopy::Heal(options.data + "/accounts.db");
        // Declared before the server and so destroyed after it: the server's handler and both
        // timers refer to it.
        Services services(options);
        const Certificate certificate = Certificate::Get(options.address);
        Server server(options.address, options.port, certificate, services.sessions,
            [&](const Request& request) { return services.Handle(request); });
        const std::string host = options.address == Options().address ? "localhost" : options.address;
        // With --port 0 the port is known only once the server exists, so the server is asked and
        // not the options.
        Content::SetPorts(server.Port(), options.rooms, options.chat);
        server.Each(std::chrono::seconds(1), [&] { services.sessions.EndOutdated(); });
        server.Each(std::chrono::seconds(1), [&] { services.RenewCopy(); });
        std::printf("The services are ready: https://%s:%d/\n", host.c_str(), server.Port());
        // Into a pipe, stdout is written in blocks: without this the line could stay in the buffer
        // while Run goes on, and whoever started the program would wait for it.
        std::fflush(stdout);
        Log::SetShown(true);
        server.Run();
    } catch (const Database::Unusable& problem) {
        // This handler must stand before the general one, which would catch Unusable too.
        const std::string why =
            problem.isDamaged ? TellDamage(options.data) : problem.what() + ("." + Files::HintIfFull());
        std::fprintf(stderr, "The services can't start. %s\n", why.c_str());
        return 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The services can't start: %s.%s\n", error.what(), Files::HintIfFull().c_str());
        return 1;
    }
}
