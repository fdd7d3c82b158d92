#pragma once
#include "ServerCopy.h"
#include "UserData.h"

// A single number that the server keeps for the player. Kind says where, and how it is asked for and sent:
//
//     static constexpr DAL::Routes Server = ...;
//     static DAL::Reply<DAL::AloneValueResponse<int>> Ask();
//     static void Send(int amount);
template <class Kind>
class ServerAmount {
public:
    static int Amount() { return _amount; }
    static void SetAmount(int amount) {
        if (!Copy.MayWrite()) return;
        _amount = amount;
        Kind::Send(amount);
    }
    static Routine Load() {
        const auto reply = Copy.Asked(Kind::Ask());
        co_await reply->WaitUntilComplete();
        Copy.Take(reply, _amount);
    }

    static inline ServerCopy Copy{Kind::Server.set, &ServerAmount::Load, &UserData::TellOfGift};

private:
    static inline int _amount = 0;
    BEGINS_ANEW(_amount)
};
