/*
 * Works out the servers' addresses, each as the first text that isn't empty among the setting, the
 * field of HostSettings and, for two of them, what follows from the configuration root.
 */
#include "StoreSettings.h"

#include "Engine/Program/Setting.h"

static const Setting<std::string> configurationRoot("ConfigurationRoot", "");
static const Setting<std::string> updateRoot("UpdateRoot", "");
static const Setting<std::string> reachabilityHost("ReachabilityHost", "");

static std::string FirstGiven(std::initializer_list<std::string> values) {
    for (const std::string& value : values)
        if (!value.empty()) return value;
    return "";
}

std::string HostSettings::ConfigurationRoot() const { return FirstGiven({configurationRoot, configuration}); }
std::string HostSettings::UpdateRoot() const { return FirstGiven({updateRoot, update, ConfigurationRoot()}); }

std::string HostSettings::ReachabilityHost() const {
    const std::string root = ConfigurationRoot();
    // The search for the end starts behind the slashes, or it would stop at the scheme's colon.
    // With https, a host of twelve letters and a port, first is 8 and last is 20.
    const size_t first = root.find("//") + 2, last = root.find_first_of(":/", first);
    return FirstGiven({reachabilityHost, reachability, root.substr(first, last - first)});
}
