#include "AppChatMessagesHandler.h"

#include "AppChatController.h"
#include "AppChatSendingController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Style.h"
#include "GlobalVariables.h"
#include "ModeController.h"
#include "PlayerHealth.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "PropManager.h"
#include "VirtualPlayer.h"

void AppChatMessagesHandler::OnCreated() {
    AppChatSendingController::onMessage.Add({this, &AppChatMessagesHandler::ShowMessage});
    PlayerHealth::onDeath.Add({this, &AppChatMessagesHandler::ShowKillMessage});
}

static Ref<SceneObject> Part(const Ref<SceneObject>& line, const char* name) { return PropManager::FindTransform(line, name); }

// Names and messages are what others have made up: they are shown as they stand.
static void Write(const Ref<SceneObject>& line, const char* part, const std::string& text) {
    const Ref<Label> label = Part(line, part)->Get<Label>();
    label->Object()->SetActive(!text.empty());
    label->SetMarked(false);
    label->SetText(text);
}
static void WriteName(const Ref<SceneObject>& line, const char* part, const VirtualPlayer& player) {
    const bool isFriend = player.IsMyPlayer() || (ModeController::isTeamMode && player.Team == GlobalVariables::myTeam);
    Write(line, part, player.Nickname);
    Part(line, part)->Get<Label>()->SetColor(isFriend ? Style::ColorOf("accent") : Color::White);
}

void AppChatMessagesHandler::ShowMessage(const Relay::Player& author, const std::string& text) {
    const Ref<SceneObject> line = Add(_messageTemplate);
    WriteName(line, "killer", *VirtualPlayer::Of(author));
    Write(line, "text", text);
}

// Against bots nobody is told.
void AppChatMessagesHandler::ShowKillMessage(const std::shared_ptr<VirtualPlayer>& killer, const std::shared_ptr<VirtualPlayer>& target, const std::string& weapon) {
    if (!ModeController::isOnline) return;
    const Ref<SceneObject> line = Add(_killMessageTemplate);
    const std::string fate = weapon + "Killer";
    const bool isKnown = !GameData::Text(weapon, "model").empty();
    Part(line, "weapon")->SetActive(isKnown);
    Part(line, "skull")->SetActive(!isKnown);
    if (isKnown) Part(line, "weapon")->Get<TextureWidget>()->SetTexture(PrizeManager::GetTexture(PrizeType::GUN, weapon));
    if (killer) WriteName(line, "killer", *killer);
    else Write(line, "killer", "");
    WriteName(line, "killed", *target);
    Write(line, "text", !killer && Localization::Has(fate) ? Localization::Text(fate) : "");
}

Ref<SceneObject> AppChatMessagesHandler::Add(const Ref<SceneObject>& source) {
    const Ref<SceneObject> line = Copy(source, Object());
    line->SetActive(true);
    _lines.push_back({line, Time::Now()});
    if (int(_lines.size()) > _most) _lines.front().object->Destroy(), _lines.pop_front();
    return line;
}
void AppChatMessagesHandler::OnFrame() {
    for (const Line& line : _lines) line.object->SetActive(AppChatController::IsOpen() || Time::Now() - line.since < _stays);
}
