#pragma once
#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <string>
#include <thread>
#include <vector>

// Answers each connection with the next of some texts, each after a pause, and keeps what it was asked.
class Answers {
public:
    explicit Answers(std::vector<std::string> texts, std::chrono::milliseconds pause = {}) {
        _socket = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        listen(_socket, 8);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        _thread = std::thread([this, texts, pause] {
            for (const std::string& text : texts) {
                const int one = accept(_socket, nullptr, nullptr);
                if (one < 0) return;
                char buffer[4096];
                const ssize_t got = read(one, buffer, sizeof buffer);
                asked.emplace_back(buffer, got > 0 ? size_t(got) : 0);
                std::this_thread::sleep_for(pause);
                if (!text.empty() && write(one, text.data(), text.size()) < 0) break;
                close(one);
            }
        });
    }
    ~Answers() {
        shutdown(_socket, SHUT_RDWR);  // whoever was never asked waits no longer
        _thread.join();
        close(_socket);
    }
    // A whole answer that says that all is well, or has another status.
    static std::string With(const std::string& body, const std::string& status = "200 OK") {
        return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
            "\r\n\r\n" + body;
    }

    std::string url;
    std::vector<std::string> asked;

private:
    int _socket;
    std::thread _thread;
};
