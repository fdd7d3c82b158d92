#pragma once
#include <string>

#include "AccountController.h"
#include "Dal/DAL/Transport/OwnWords.h"

// The server can't keep what the player does: its disk is full, or the accounts are damaged, or all that strangers may
// have there is taken and the host hasn't let this one in. It says so by an HTTP status, and of damage in its own
// words, as others use that status too. Nothing is lost, but the player shall know, and whoever can make room there.
class ServersDisk {
public:
    // Whether that is the error with which a request has failed.
    static bool IsFull(const std::string& error) { return error.find("507") != error.npos; }
    static bool IsDamaged(const std::string& error) { return DAL::OwnWords::IsDamage(error); }
    static bool IsFullForStrangers(const std::string& error) { return error.find("403") != error.npos; }
    // The key of what the player reads then; at home that disk is his own. Empty when it isn't about that.
    static const char* NoticeOf(const std::string& error) {
        if (IsFull(error)) return AccountController::IsAtHome() ? "notice.disk.unsaved" : "notice.server.disk";
        if (IsDamaged(error) && AccountController::IsHomeGone()) return "notice.disk.gone";
        if (IsDamaged(error)) return AccountController::IsAtHome() ? "notice.damaged" : "notice.server.damaged";
        return IsFullForStrangers(error) ? "notice.server.strangers" : "";
    }
};
