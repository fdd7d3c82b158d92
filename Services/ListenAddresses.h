#pragma once
#include <string>
#include <vector>

// Where a service listens: where others reach it, and at 127.0.0.1, so that games of this machine need no network.
inline std::vector<std::string> ListenAddresses(const std::string& forOthers) {
    const std::string home = "127.0.0.1", all = "0.0.0.0";
    return forOthers == home || forOthers == all ? std::vector{forOthers} : std::vector{forOthers, home};
}
