#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace DAL {
    // Who a server is. The services make their key once and keep it; games know them by its public half, whatever
    // address they have. Only programs on the same machine can read the private one, so a game can prove that it runs
    // there. Services in a copy of the folder are another server, with a key of their own. Their certificate names the
    // keys of before, which vouch for it: who was known there is known here.
    class ServerKey {
    public:
        static constexpr const char* File = "host.key";  // in the folder of the services

        // That of the services in the game's own folder.
        static ServerKey Keep();
        // That of the services that show this certificate, if they run from the folder in which it lies.
        static std::optional<ServerKey> Beside(const std::filesystem::path& certificate);
        // The public halves that a certificate shows: that of its own key,
        // and those of before. Empty when there is no such certificate.
        static std::vector<std::string> PublicIn(const std::filesystem::path& certificate);

        std::string Vouchers() const;                      // for the certificate
        std::string Prove(const std::string& text) const;  // only who has the key can say it
        std::string Public() const;                        // the half that all may know
        const std::string& Text() const { return _text; }

    private:
        explicit ServerKey(std::string text) : _text(std::move(text)) {}
        std::string _text;  // the key, behind it those of before
    };
}
