#pragma once
#include "Dal/DAL/Handler/ResponseHandler.h"
#include "Engine/Routines/Routine.h"

// Goes with whatever the server keeps for the player and this game has a copy of. After a load that failed the copy says nothing:
// writing it back would replace what the player owns. So nothing may be written then, and the load is tried until it works.
class ServerCopy {
public:
    using Load = Routine (*)();
    explicit ServerCopy(Load load) : _load(load) {}

    // For the load itself, when its answer is there: the value or list that it brought, or none.
    // Without its value an answer is a failure; without a list it says that there is nothing new.
    template <class Response>
    const auto* Take(const std::shared_ptr<DAL::ResponseHandler<Response>>& reply) {
        if constexpr (requires(const Response& response) { response.Items; }) {
            SetLoaded(reply->Succeeded());
            return reply->Succeeded() && reply->Result()->Items ? &*reply->Result()->Items : nullptr;
        } else {
            SetLoaded(reply->Succeeded() && reply->Result()->Value);
            return MayWrite() ? &*reply->Result()->Value : nullptr;
        }
    }
    void SetLoaded(bool succeeded);

    static bool IsAnyMissing() { return _missing > 0; }
    // To be asked before each write.
    bool MayWrite() const { return !_hasFailed; }
    // For what the player is given: does it now, or as soon as the load has worked.
    void WhenLoaded(const std::function<void()>& change);

private:
    static Routine TryAgain(ServerCopy* copy);

    Load _load;
    Routine _again;
    bool _hasFailed = false;
    static inline int _missing = 0;  // of all copies those that have failed
    std::vector<std::function<void()>> _waiting;
};
