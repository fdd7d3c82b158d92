/*
 * Sends the game's messages to the engine's log along two paths. With a channel, the channel alone
 * decides, in development or not, and inGame and time are not used. Without one,
 * TestParams::IsDevelopment decides, and the text can go on to Messages as well.
 */
#include "DebugKD.h"

#include "Messages.h"
#include "TestParams.h"

static bool IsAlwaysInBuild(DebugKD::Type channel) {
    return channel == DebugKD::Type::GOOGLE_PLAY || channel == DebugKD::Type::ANALYTICS;
}

bool DebugKD::IsOn() { return TestParams::IsDevelopment; }

void DebugKD::Log(Type channel, const std::string& message, bool, float) {
    if (IsAlwaysInBuild(channel)) ::Log::Information(message);
}
void DebugKD::LogError(Type channel, const std::string& message, bool, float) {
    if (IsAlwaysInBuild(channel)) ::Log::Error(message);
}

void DebugKD::Log(const std::string& message, bool inGame, float time) {
    if (!IsOn()) return;
    ::Log::Information(message);
    SendGlobalMessage(message, inGame, time);
}
// Information, too: what developers try out is no error of the game.
void DebugKD::LogError(const std::string& message, bool inGame, float time) { Log(message, inGame, time); }

// Does not ask IsOn, so lists are written in every build. The start text "Got" with the entries a
// and b becomes "Got<a><b>".
void DebugKD::LogIList(const std::vector<std::string>& list, const std::string& startText, bool isError) {
    std::string text = startText;
    for (const std::string& entry : list) text += "<" + entry + ">";
    isError ? ::Log::Error(text) : ::Log::Information(text);
}
void DebugKD::LogIList(const std::vector<Ref<SceneObject>>& list, const std::string& startText, bool isError) {
    std::vector<std::string> names;
    // An empty reference still gets its place, as "<>", so the entries match the list one to one.
    for (const Ref<SceneObject>& object : list) names.push_back(object ? object->Name() : "");
    LogIList(names, startText, isError);
}

void DebugKD::SendGlobalMessage(const std::string& message, bool inGame, float time) {
    if (inGame) Messages::Show(message, time);
}
