/*
 * Turns requests of the game into byte messages and reads the fields of the server's answers. In
 * both directions the second byte is the type, and what belongs to it starts at the third.
 */
#include "Protocol.h"

using namespace Lumo::Protocol;

static constexpr char client = 4;  // begins each message of the game

std::optional<std::string> Lumo::Protocol::WriteRegistration(const RequestInfo& request) {
    constexpr size_t length = 52, longestToken = 44;
    if (request.Token.size() > longestToken) return {};
    std::string frame{client, 100, char(request.Store), char(request.Platform), char(request.Token.size())};
    frame += request.Token;
    // High byte first: version 300 is written as 1, 44.
    frame += char(request.VersionId >> 8);
    frame += char(request.VersionId);
    frame += char(request.Rogue);
    // Fills up with zero bytes. The longest token fits exactly: 5 + 44 + 3 = 52.
    frame.resize(length);
    return frame;
}
std::string Lumo::Protocol::WriteStatus(PlayerStatus status) { return {client, 70, char(status)}; }
std::string Lumo::Protocol::WriteExit(ExitType type) { return {client, 99, char(type)}; }

RegistrationResult Lumo::Protocol::ReadRegistration(const std::string& frame) {
    constexpr size_t withId = 19;
    if (frame.size() < 3) return {};
    // Any value but 1 here means success without an id; with 1, the 16 bytes of the id must
    // follow, so 19 in all.
    if (frame[2] != 1) return {{}, true};
    if (frame.size() < withId) return {};
    return {Guid::FromMixedBytes(reinterpret_cast<const uint8_t*>(frame.data()) + 3), true};
}
std::optional<std::string> Lumo::Protocol::ReadFastMessage(const std::string& frame) {
    const size_t length = frame.size() > 2 ? uint8_t(frame[2]) : 0;
    // A length byte of 5 needs a frame of at least 8 bytes; bytes beyond the text are ignored.
    if (length && frame.size() < 3 + length) return {};
    return length ? frame.substr(3, length) : "";
}
KickReason Lumo::Protocol::ReadKick(const std::string& frame) {
    return frame.size() > 2 ? KickReason(frame[2]) : KickReason::None;
}
uint8_t Lumo::Protocol::ReadChatPrevention(const std::string& frame) {
    return frame.size() > 2 ? uint8_t(frame[2]) : 0;
}
