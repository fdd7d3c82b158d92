#pragma once
#include <string>

// The server can't write to the accounts: its disk is full, or they are damaged. It says so by an HTTP status of its own. Nothing is lost, but the
// player shall know, and whoever can make room there.
class ServersDisk {
public:
    // Whether that is the error with which a request has failed.
    static bool IsFull(const std::string& error) { return error.find("507") != error.npos; }
};
