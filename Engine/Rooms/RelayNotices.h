#pragma once
#include <memory>
#include <string>

class RelayPlayer;
class RelayProperties;

// What happens in the room. A component that also derives from this is told, see Relay::AddReceiver.
class RelayNotices {
public:
    virtual ~RelayNotices() = default;
    virtual void OnFailedToConnect(const std::string&) {}
    virtual void OnPlayerPropertiesChanged(const std::shared_ptr<RelayPlayer>&, const RelayProperties&) {}
};
