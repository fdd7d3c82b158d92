#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "Engine/Text/Guid.h"

// What the game and the session server say to each other: short binary messages. Numbers have their high byte first.
namespace Lumo {
    struct RequestInfo {
        std::string Token;
        uint8_t Store = 0, Platform = 0;
        int16_t VersionId = 0;
        bool Rogue = false;
    };
}

namespace Lumo::Protocol {
    enum class ServerEventType : uint8_t {
        None,
        KickMe,
        ForceKick = 3,
        FastMessage = 5,
        EndService = 10,
        BigMessage,
        ChatPrevention,
        ChatBan,
        GetOutcomes,
        ReConnect = 49,
        StandartVoid,
        RegisterDone = 55
    };
    enum class ExitType : uint8_t { NormalExit = 1, Pause };
    enum class KickReason : uint8_t { None, SignedInElsewhere, AccountDeleted };
    enum class PlayerStatus : uint8_t { Away = 150, Back };

    // --- From the game
    std::optional<std::string> WriteRegistration(const RequestInfo& request);  // none when the token is too long for it
    std::string WriteStatus(PlayerStatus status);
    std::string WriteExit(ExitType type);

    // --- From the server
    struct RegistrationResult {
        Guid SessionId;  // empty when the server gives none
        bool Success = false;
    };
    RegistrationResult ReadRegistration(const std::string& frame);
    // None when it claims to be longer than it is.
    std::optional<std::string> ReadFastMessage(const std::string& frame);
    KickReason ReadKick(const std::string& frame);
    uint8_t ReadChatPrevention(const std::string& frame);
}
