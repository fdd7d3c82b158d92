#pragma once
#include "ServerCopy.h"

// A single number that the server keeps for the player. Kind says how it is asked for and sent:
// `static DAL::Reply<Marrow::Common::AloneValueResponse<int>> Ask(); static void Send(int amount);`
template <class Kind>
class ServerAmount {
public:
    static int Amount() { return _amount; }
    static void SetAmount(int amount) {
        _amount = amount;
        Kind::Send(amount);
    }
    static Routine Load() {
        const auto reply = Kind::Ask();
        co_await reply->WaitUntilComplete();
        if (const int* const amount = Copy.Take(reply)) _amount = *amount;
    }

    static inline ServerCopy Copy{&ServerAmount::Load};

private:
    static inline int _amount = 0;
};
