/*
 * Sends a complaint at once, with player, reason and match as named text fields.
 */
#include "ComplaintsAPI.h"

#include "Calls.h"

auto DAL::Common::ComplaintsAPI::Send(int64_t player, const std::string& reason, const std::string& match)
    -> Reply<Response> {
    return Get<Response>(
        "api/Complaint", Param::Token, {{"player", Number(player)}, {"reason", reason}, {"match", match}});
}
