/*
 * Writes the log lines for answers and failures. The set of failing routes is shared by all
 * AnswerLog objects: Failed puts a route in, and the first answer without an error takes it out,
 * so that its next failure warns again.
 */
#include "AnswerLog.h"

#include <set>

#include "Dal/DAL/InnerLogger.h"
#include "Engine/Time/RunState.h"

namespace {
    std::set<std::string> failing;  // routes
    BEGINS_ANEW(failing)
}

std::string DAL::AnswerLog::Took() const {
    // A steady clock isn't moved when the system time is changed, so the difference can't be
    // negative.
    const auto took = std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - _asked);
    return " (" + std::to_string(took.count()) + " ms)";
}

void DAL::AnswerLog::Answered(Marrow::Enums::ErrorCode error, const std::string& json) const {
    constexpr size_t longest = 1000;
    // Leaves before the route is erased, so an answer with an error keeps it among the failing
    // ones.
    if (error != Marrow::Enums::ErrorCode::NotError) return Failed("error " + std::to_string(int(error)));
    failing.erase(_route);
    // Secrets are looked for in the whole text, before the cut could split one. 1200 bytes are
    // then shown as the first 1000 and the dots.
    std::string shown = InnerLogger::WithoutSecrets(json);
    if (shown.size() > longest) shown = shown.substr(0, longest) + "…";
    InnerLogger::Information(_route + ": " + shown + Took());
}
void DAL::AnswerLog::Failed(const std::string& why) const {
    const std::string line = _route + ": " + why + Took();
    failing.insert(_route).second ? InnerLogger::Warning(line) : InnerLogger::Information(line);
}
