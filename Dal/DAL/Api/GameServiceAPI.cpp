/*
 * Signs in to the game service and deals with achievements and scores. Only Unlock goes through
 * the transfer worker; the other calls are made at once.
 */
#include "GameServiceAPI.h"

#include "Calls.h"

using namespace DAL::Common;

auto GameServiceAPI::SignIn() -> Reply<AloneValueResponse<Player>> {
    return GetValue<Player>("api/GameService/SignIn", Param::Token);
}
auto GameServiceAPI::GetAchievements() -> Reply<ListItemResponse<Achievement>> {
    return GetList<Achievement>("api/GameService/Achievements");
}
auto GameServiceAPI::Unlock(const std::string& achievement) -> Reply<Response> {
    // The route takes a list, so the one achievement is wrapped in it, marked true.
    return SendListLater("api/GameService/Unlock", std::vector<Achievement>{{achievement, true}});
}
auto GameServiceAPI::SendScore(const std::string& table, int points) -> Reply<Response> {
    return Get<Response>("api/GameService/Score", Param::Token, {{"table", table}, {"points", Number(points)}});
}
auto GameServiceAPI::GetScores(const std::string& table) -> Reply<ListItemResponse<Score>> {
    // Needs a field for the table, which GetList can't pass on, hence Get.
    return Get<ListItemResponse<Score>>("api/GameService/Scores", Param::Token, {{"table", table}});
}
