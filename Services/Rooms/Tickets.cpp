/*
 * Writes and reads sealed tickets that carry a player's data and a fresh connection key. The
 * constructor loads the shared secret or makes it; Write seals with it, and Take opens the ticket,
 * checks its time and notes it in _taken so that it works once. That memory belongs to the one
 * object, so the same Tickets has to take them all.
 */
#include "Tickets.h"

#include <sodium.h>

#include <chrono>

#include "Engine/Data/Files.h"
#include "Engine/Rooms/Packet.h"
#include "Engine/Rooms/Seal.h"

static unsigned char* Raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }
static const unsigned char* Raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
static std::string Chance(size_t size) {
    std::string bytes(size, '\0');
    randombytes_buf(bytes.data(), size);
    return bytes;
}
static int64_t Now() {
    return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch())
        .count();
}

Tickets::Tickets() {
    // It gives 1 when the library is already set up, so only a negative answer is a failure.
    if (sodium_init() < 0) throw std::runtime_error("there is no source of chance");
    static const char* const name = "rooms.key";
    // Held until the constructor ends, so that reading and writing the key are one step.
    const Files::Turn turn;  // accounts and rooms start at the same time
    _secret = Files::Read(name).value_or("");
    // A missing file or one of another length leads to a new secret, and tickets sealed with the
    // old one no longer open.
    if (_secret.size() == crypto_secretbox_KEYBYTES) return;
    _secret = Chance(crypto_secretbox_KEYBYTES);
    if (!Files::Write(name, _secret)) throw std::runtime_error("no key can be written to " + Files::Folder().string());
}

Tickets::Ticket Tickets::Write(const Player& player) const {
    constexpr int64_t holdsFor = 60;  // seconds
    const std::string key = Chance(Seal::KeySize);
    const std::string content = Packed(Now() + holdsFor, player.user, player.name, player.isHosts, key);
    // The ticket begins with its nonce in the clear; the seal's check value and the closed content
    // follow. Take cuts it at the same places.
    std::string ticket = Chance(crypto_secretbox_NONCEBYTES);
    ticket.resize(ticket.size() + crypto_secretbox_MACBYTES + content.size());
    crypto_secretbox_easy(Raw(ticket) + crypto_secretbox_NONCEBYTES, Raw(std::string_view(content)), content.size(),
        Raw(ticket), Raw(std::string_view(_secret)));
    return {ticket, key};
}

std::optional<Tickets::Pass> Tickets::Take(std::string_view ticket) {
    constexpr size_t head = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    if (ticket.size() < head) return {};
    std::string content(ticket.size() - head, '\0');
    const std::string_view closed = ticket.substr(crypto_secretbox_NONCEBYTES);
    const auto* const secret = Raw(std::string_view(_secret));
    // Anything but 0 means that the ticket was changed or sealed with another secret. Nothing is
    // read from it before this.
    if (crypto_secretbox_open_easy(Raw(content), Raw(closed), closed.size(), Raw(ticket), secret)) return {};

    PacketReader reader(content);
    const auto until = reader.Take<int64_t>();
    Pass pass;
    reader >> pass.player.user >> pass.player.name >> pass.player.isHosts >> pass.key;
    // A ticket is forgotten only once its time is over, when the check below refuses it anyway.
    std::erase_if(_taken, [](const auto& entry) { return entry.second < Now(); });
    // A second emplace of the same ticket finds it there and gives false.
    if (until < Now() || !_taken.emplace(ticket, until).second) return {};
    return pass;
}
