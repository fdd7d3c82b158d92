#include "ServerCopy.h"

#include "DateManager.h"

bool ServerCopy::MayWrite() {
    if (!_hasFailed) return true;
    const Ref<DateManager> host = DateManager::Instance();
    if (host && !_again.IsRunning()) _again = host->Start(_load());
    return false;
}
