#pragma once
#include "Engine/Time/RunState.h"
#include "Protocol.h"
#include "Settings.h"

namespace Lumo::Client::Mediator {
    enum class ConnectStatus : uint8_t { Unknown, Sleep, Connecting = 3, ReceivingMessages, NotConnect };

    // Keeps the player registered with the session server. A lost
    // connection is made anew; one that never came waits for StartService.
    class SessionApi {
    public:
        static void StartService();
        static void StopService(Protocol::ExitType exitStatus);
        static void SendPauseOnStatus() { SetStatus(Protocol::PlayerStatus::Away); }
        static void SendPauseOffStatus() { SetStatus(Protocol::PlayerStatus::Back); }

        static ConnectStatus CurrentConnectStatus() { return _status; }
        static inline Guid CurrentSessionId;
        static inline RequestInfo RegistrationInfo;

    private:
        static void SetStatus(Protocol::PlayerStatus status);
        static Routine Registration(int turn);
        static Routine ReceivingMessages(int turn);

        static inline ConnectStatus _status = ConnectStatus::Unknown;
        static inline std::shared_ptr<SocketAdapter> _webSocket;
        static inline int _turn = 0;  // a new start ends what an older one is still doing
        BEGINS_ANEW(CurrentSessionId, RegistrationInfo, _status, _webSocket, _turn)
    };
}
