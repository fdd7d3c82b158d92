#pragma once
#include "Dal/DAL/Handler/ResponseHandler.h"
#include "ServerCopy.h"

// A single number that the server keeps for the player. Kind says how it is asked for and sent:
// `static DAL::Reply<Marrow::Common::AloneValueResponse<int>> Ask(); static void Send(int amount);`
template <class Kind>
class ServerAmount {
public:
    static int Amount() { return _amount; }
    static bool SetAmount(int amount) {
        if (!_copy.MayWrite()) return false;
        _amount = amount;
        Kind::Send(amount);
        return true;
    }
    static Routine Load() {
        const auto reply = Kind::Ask();
        co_await reply->WaitUntilComplete();
        _copy.SetLoaded(reply->Succeeded());
        if (reply->Succeeded()) _amount = reply->Result()->Value;
    }

private:
    static inline int _amount = 0;
    static inline ServerCopy _copy{&ServerAmount::Load};
};
