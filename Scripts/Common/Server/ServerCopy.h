#pragma once
#include <algorithm>

#include "Dal/DAL/Api/Calls.h"
#include "Dal/DAL/Transport/OwnWords.h"
#include "Engine/Routines/Routine.h"

// Goes with whatever the server keeps for the player and this game has a copy of. Before it is
// loaded, and after a load that failed, the copy says nothing: writing it back would replace
// what the player owns. So nothing may be written then, and the load is tried until it works.
// What was changed and has not reached the server yet lies on top of what is loaded.
class ServerCopy {
public:
    using Load = Routine (*)();
    using Give = void (*)(const std::string& gift);

    // `changes` is the route by which the server is told of changes; `give` hands over what Keep has kept.
    ServerCopy(const char* changes, Load load, Give give = {});
    ServerCopy(const ServerCopy&) = delete;

    // --- For the load itself
    // Goes around what is asked: `const auto reply = copy.Asked(WeaponsAPI::GetAll());`
    template <class Response>
    const std::shared_ptr<Response>& Asked(const std::shared_ptr<Response>& reply) {
        Begin();
        _awaited = reply.get();
        return reply;
    }
    // When the answer is there: puts the value or list that it brought into `to`. Without its value an answer is a
    // failure; without a list it says that there is nothing new. False when it failed.
    template <class Response, class T>
    bool Take(const std::shared_ptr<DAL::ResponseHandler<Response>>& reply, T& to) {
        if (reply.get() != _awaited) return false;  // it has been asked for anew, as what was known then is refused
        if constexpr (requires(const Response& response) { response.Items; }) {
            SetLoaded(reply->Succeeded() || IsUnknown(*reply));
            if (MayWrite() && reply->Result()->Items) to = *reply->Result()->Items;
        } else {
            SetLoaded((reply->Succeeded() && reply->Result()->Value) || IsUnknown(*reply));
            if (MayWrite() && reply->Result()->Value) to = *reply->Result()->Value;
        }
        if (MayWrite()) PutUnsentOn(to);
        return MayWrite();
    }
    // The same for something that he may never have chosen: an answer without a value says just that.
    template <class Response, class T>
    bool TakeChoice(const std::shared_ptr<DAL::ResponseHandler<Response>>& reply, T& to) {
        if (reply.get() != _awaited) return false;
        SetLoaded(reply->Succeeded() || IsUnknown(*reply));
        if (!MayWrite()) return false;
        to = reply->Result()->Value.value_or(T());
        PutUnsentOn(to);
        return true;
    }
    void SetLoaded(bool succeeded);
    template <class T>
    void PutUnsentOn(T& value) const {
        for (const DAL::DataTransportTask& change : _unsent) PutOn(value, change);
    }
    const std::vector<DAL::DataTransportTask>& Unsent() const { return _unsent; }

    // --- For whoever changes what it holds
    static bool IsAnyMissing();
    // Whether what the player is given now arrives as a whole, and once.
    static bool MayGive();
    // Whether the services know the route of such changes. What older
    // ones don't know they never keep, so nobody may pay for it.
    static bool IsKnown(const std::string& changes);
    // To be asked before each write.
    bool MayWrite() const { return _isLoaded; }
    // What the player is given while nothing may be written, or while there is no network: a text that `give`
    // understands. It is handed over as soon as both are well, even if that is in another run of the game.
    void Keep(const std::string& gift);
    // Does it now, or as soon as the load has worked in this run.
    void WhenLoaded(const std::function<void()>& change);

    // Loads all that nobody has asked for since Forget, one after the other.
    static Routine LoadOthers();
    static void Forget();
    // As if all had been loaded and there was nothing, for tests.
    static void PretendLoaded();

private:
    static std::vector<ServerCopy*>& All();
    static Routine TryAgain(ServerCopy* copy);
    static Routine HandOver(ServerCopy* copy);
    void Begin();

    // The services are older than this game and have nothing of the kind, so he has none of it there.
    template <class Response>
    bool IsUnknown(const DAL::ResponseHandler<Response>& reply) {
        return _isUnknown = reply.Error() == DAL::OwnWords::UnknownRoute;
    }

    template <class T>
    static bool IsSame(const T& one, const T& other) {
        if constexpr (requires { one.Type; }) return one.Id == other.Id && one.Type == other.Type;
        else if constexpr (requires { one.Id; }) return one.Id == other.Id;
        else return one == other;
    }
    template <class T>
    static void PutOn(std::vector<T>& items, const DAL::DataTransportTask& change) {
        DAL::ListRequest<T> sent;
        Json::Read(change.Field("data"), sent);
        for (const T& item : sent.Items) {
            const auto known = std::ranges::find_if(items, [&](const T& one) { return IsSame(one, item); });
            if (known == items.end()) items.push_back(item);
            else *known = item;
        }
    }
    static void PutOn(int& amount, const DAL::DataTransportTask& change) { Json::Read(change.Field("amount"), amount); }
    template <class T>
    static void PutOn(T& value, const DAL::DataTransportTask& change) {
        DAL::AloneValueRequest<T> sent("", value);
        if (Json::Read(change.Field("data"), sent)) value = sent.Value;
    }

    std::string _changes;
    Load _load;
    Give _give;
    Routine _again;
    bool _isLoaded = false, _isAsked = false, _isUnknown = false;
    const void* _awaited = nullptr;               // the answer
    std::vector<DAL::DataTransportTask> _unsent;  // when it was asked for
    std::vector<std::function<void()>> _waiting;
};
