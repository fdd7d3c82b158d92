/*
 * Repeats a failed load every five seconds until it works, then runs the changes that waited for
 * it.
 */
#include "ServerCopy.h"

#include "DateManager.h"

void ServerCopy::SetLoaded(bool succeeded) {
    if (std::exchange(_hasFailed, !succeeded) != _hasFailed) _missing += _hasFailed ? 1 : -1;
    // The repeated load reports here as well, so without the check for a running routine each
    // further failure would start another one.
    if (_hasFailed && !_again.IsRunning()) _again = DateManager::Instance()->Start(TryAgain(this));
}

Routine ServerCopy::TryAgain(ServerCopy* copy) {
    while (copy->_hasFailed) {
        co_await Seconds(5);
        co_await copy->_load();
    }
    for (const auto& change : std::exchange(copy->_waiting, {})) change();
}

void ServerCopy::WhenLoaded(const std::function<void()>& change) {
    if (MayWrite()) return change();
    // Another player may have signed in until then.
    _waiting.push_back([change, user = DAL::Settings::UserId()] {
        if (user == DAL::Settings::UserId()) change();
    });
}
