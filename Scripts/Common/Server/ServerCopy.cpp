/*
 * Runs the loading of all copies, which enter themselves in one list when they are made. A load
 * goes through Begin and then SetLoaded: success starts HandOver, which gives out what has waited,
 * and failure starts TryAgain. Forget takes all copies back to the state before loading, and
 * LoadOthers then loads those that nobody has asked for.
 */
#include "ServerCopy.h"

#include <algorithm>

#include "Engine/Log/Log.h"
#include "Engine/Routines/LastingWork.h"
#include "PostponeController.h"
#include "Reachability.h"

// Made at the first call, so that static copies in other files can enter themselves in whatever
// order they are constructed. Nothing is taken out again: a copy must outlive every use of the
// list.
std::vector<ServerCopy*>& ServerCopy::All() {
    static std::vector<ServerCopy*> all;
    return all;
}
static const RunState forget(&ServerCopy::Forget);

ServerCopy::ServerCopy(const char* changes, Load load, Give give) : _changes(changes), _load(load), _give(give) {
    All().push_back(this);
}

// From now on nothing is written, so what is on its way at this moment is all that the answer may lack.
void ServerCopy::Begin() {
    _isAsked = true;
    _isLoaded = _isUnknown = false;
    _unsent = PostponeController::Unsent(_changes);
}

void ServerCopy::SetLoaded(bool succeeded) {
    _isAsked = true;
    _isLoaded = succeeded;
    // The loads that TryAgain makes come back here when they fail. Without this check each failure
    // would start one more loop beside the running one.
    if (!succeeded && !_again.IsRunning()) {
        if (Reachability::IsThere())
            Log::Warning("What goes to " + _changes + " can't be loaded yet. Until it is, nothing is sold");
        _again = LastingWork::Start(TryAgain(this));
    }
    if (succeeded) LastingWork::Start(HandOver(this));
}

Routine ServerCopy::TryAgain(ServerCopy* copy) {
    while (!copy->_isLoaded) {
        co_await Seconds(5);
        co_await copy->_load();
    }
}

// A moment later, when whoever loads has put everything in its place.
Routine ServerCopy::HandOver(ServerCopy* copy) {
    co_await Until([copy] { return copy->_isLoaded && Reachability::IsThere(); });
    if (copy->_give)
        for (const std::string& gift : PostponeController::TakeGifts(copy->_changes))
            Guard("a gift that waited", [&] { copy->_give(gift); });
    // Emptied before the first change runs, so two HandOvers can't both make a change, and one
    // that calls WhenLoaded doesn't alter the list being walked.
    for (const auto& change : std::exchange(copy->_waiting, {})) Guard("a change that waited", change);
}

bool ServerCopy::IsAnyMissing() {
    return std::ranges::any_of(All(), [](const ServerCopy* copy) { return !copy->_isLoaded; });
}
bool ServerCopy::MayGive() { return Reachability::IsThere() && !IsAnyMissing() && PostponeController::CanSave(); }
bool ServerCopy::IsKnown(const std::string& changes) {
    const auto isUnknown = [&](const ServerCopy* copy) { return copy->_isUnknown && copy->_changes == changes; };
    return std::ranges::none_of(All(), isUnknown);
}
void ServerCopy::Keep(const std::string& gift) {
    PostponeController::KeepGift(_changes, gift);
    if (_isLoaded) LastingWork::Start(HandOver(this));
}
void ServerCopy::WhenLoaded(const std::function<void()>& change) {
    if (MayWrite()) change();
    else _waiting.push_back(change);
}

void ServerCopy::Forget() {
    for (ServerCopy* const copy : All()) {
        copy->_isLoaded = copy->_isAsked = false;
        // An answer still on its way for the former player is then no longer the awaited one, and
        // Take turns it down.
        copy->_awaited = nullptr;
        copy->_waiting.clear();  // another player may be signed in now
    }
}
Routine ServerCopy::LoadOthers() {
    for (ServerCopy* const copy : All())
        if (!copy->_isAsked) co_await copy->_load();
}
void ServerCopy::PretendLoaded() {
    for (ServerCopy* const copy : All()) copy->_isLoaded = true;
}
