#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "Engine/Network/HostNames.h"
#include "Engine/Network/Http.h"
#include "Tests/World.h"

namespace {
    // Answers each connection with the next of some texts, and keeps what it was asked.
    class Answers {
    public:
        explicit Answers(std::vector<std::string> texts) {
            _socket = socket(AF_INET, SOCK_STREAM, 0);
            sockaddr_in address{};
            address.sin_family = AF_INET;
            address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
            socklen_t size = sizeof address;
            bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
            getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
            listen(_socket, 8);
            url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
            _thread = std::thread([this, texts] {
                for (const std::string& text : texts) {
                    const int one = accept(_socket, nullptr, nullptr);
                    char buffer[4096];
                    const ssize_t got = read(one, buffer, sizeof buffer);
                    asked.emplace_back(buffer, got > 0 ? size_t(got) : 0);
                    if (!text.empty() && write(one, text.data(), text.size()) < 0) break;
                    close(one);
                }
            });
        }
        ~Answers() {
            _thread.join();
            close(_socket);
        }
        std::string url;
        std::vector<std::string> asked;

    private:
        int _socket;
        std::thread _thread;
    };

    void WaitFor(const Http::Request& request) {
        for (int i = 0; i < 500 && !request->IsDone(); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Frame::Run(0.01);
        }
        ASSERT_TRUE(request->IsDone());
    }
}

using HttpTests = World;

TEST_F(HttpTests, FormsKeepTheirOrderAndErrorsTellStatusFromTransport) {
    std::string body;
    {
        Answers server({"HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi", "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n", ""});
        const auto good = Http::Post(server.url + "a", {{"val", "1 + 1"}, {"name", "Ёж"}}, [&](const HttpRequest& answer) { body = answer.Body(); });
        WaitFor(good);
        EXPECT_TRUE(good->Succeeded());
        EXPECT_EQ(body, "hi");
        EXPECT_TRUE(server.asked[0].ends_with("\r\n\r\nval=1+%2B+1&name=%D0%81%D0%B6")) << server.asked[0];
        EXPECT_NE(server.asked[0].find("Accept-Encoding: gzip, deflate"), std::string::npos);

        const auto missing = Http::Get(server.url + "b");
        WaitFor(missing);
        EXPECT_FALSE(missing->Succeeded());
        EXPECT_NE(missing->Error().find("404"), std::string::npos);

        const auto cut = Http::Get(server.url + "c");
        WaitFor(cut);
        EXPECT_FALSE(cut->Succeeded());
        EXPECT_EQ(cut->Error().find_first_of("0123456789"), std::string::npos) << cut->Error();
    }
}

TEST_F(HttpTests, NothingButTheNetworkIsRead) {
    const auto file = Http::Get("file:///etc/passwd");
    WaitFor(file);
    EXPECT_FALSE(file->Succeeded());
    EXPECT_TRUE(file->Body().empty());
}

TEST_F(HttpTests, NamesOfHosts) {
    EXPECT_TRUE(HostNames::Resolves("localhost"));
    EXPECT_FALSE(HostNames::Resolves(""));
}
