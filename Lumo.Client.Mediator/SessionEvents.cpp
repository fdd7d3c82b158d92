/*
 * Sorts the server's messages by their second byte and calls the matching handler list. ReadEvent
 * checks the length first, then Protocol's readers take out the fields, and the Tell functions
 * choose between outcomes. Messages of wrong length or unknown type are logged and reach no
 * handler.
 */
#include "SessionEvents.h"

#include "Protocol.h"
#include "SessionApi.h"
#include "Settings.h"

using namespace Lumo::Protocol;
using Lumo::Client::Mediator::SessionEvents;

static void TellRegistration(const std::string& body) {
    const RegistrationResult result = ReadRegistration(body);
    if (!result.Success) return SessionEvents::OnRegisterFail();
    // Set before the handlers run, so that they can already read the new id. It becomes empty when
    // the server sent none.
    Lumo::Client::Mediator::SessionApi::CurrentSessionId = result.SessionId;
    SessionEvents::OnRegisterComplete();
}
static void TellKick(KickReason reason) {
    if (reason == KickReason::SignedInElsewhere) SessionEvents::OnSignedInElsewhere();
    else if (reason == KickReason::AccountDeleted) SessionEvents::OnAccountDeleted();
    else SessionEvents::OnForceKick();
}
static void TellMessage(const std::string& body) {
    const std::optional<std::string> text = ReadFastMessage(body);
    if (!text) return Lumo::Client::Mediator::Settings::Error("FastMessage is cut off");
    // An empty text is noted in the log but still handed on.
    if (text->empty()) Lumo::Client::Mediator::Settings::Info("FastMessage too short");
    SessionEvents::OnFastMessage(*text);
}

void SessionEvents::ReadEvent(const std::string& body) {
    constexpr size_t shortest = 2, beyondLongest = 20;
    // At most 19 bytes pass, just enough for a registration with its id, or for a fast message of
    // 16 bytes.
    if (body.size() >= beyondLongest) return Settings::Error("Response too long len:" + std::to_string(body.size()));
    if (body.size() < shortest) return Settings::Error("Response too short len:" + std::to_string(body.size()));
    switch (ServerEventType(body[1])) {
        case ServerEventType::KickMe:
        case ServerEventType::ForceKick:
            return TellKick(ReadKick(body));
        case ServerEventType::FastMessage:
            return TellMessage(body);
        case ServerEventType::EndService:
            return OnEndService();
        case ServerEventType::ChatPrevention:
            return OnChatPrevention(ReadChatPrevention(body));
        case ServerEventType::ChatBan:
            return OnChatBan();
        case ServerEventType::GetOutcomes:
            return OnGetOutcomes();
        case ServerEventType::RegisterDone:
            return TellRegistration(body);
        // Known but without effect; listed so that it is not logged as a wrong type.
        case ServerEventType::ReConnect:
            return;
        default:
            Settings::Error("Wrong event type:" + std::to_string(uint8_t(body[1])));
    }
}
