/*
 * Turns messages, deaths and departures into lines on the screen, the newest first. Each handler
 * gets a copy of a template from Begin, fills in its parts and passes it to Add, which lays out
 * all lines through OnFrame. OnFrame decides anew each time which lines are seen, and destroys the
 * oldest when they take too much height together.
 */
#include "AppChatMessagesHandler.h"

#include "AppChatController.h"
#include "AppChatSendingController.h"
#include "ChatText.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Stack.h"
#include "Engine/Interface/Style.h"
#include "Events.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "ObjectTrees.h"
#include "PlayerHealth.h"
#include "PlayerTeam.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "VirtualPlayer.h"

void AppChatMessagesHandler::OnCreated() {
    // The templates decide what it listens to, so one object can show messages, another one
    // deaths.
    if (_messageTemplate) AppChatSendingController::onMessage.Add({this, &AppChatMessagesHandler::ShowMessage});
    if (!_killMessageTemplate) return;
    PlayerHealth::onDeath.Add({this, &AppChatMessagesHandler::ShowKillMessage});
    Events::onPlayerDisonnected.Add({this, &AppChatMessagesHandler::ShowLeaving});
}

static Ref<SceneObject> Part(const Ref<SceneObject>& line, const char* name) {
    return ObjectTrees::FindTransform(line, name);
}

// Names and messages are what others have made up: they are shown as they stand.
static void Write(const Ref<SceneObject>& line, const char* part, const std::string& text) {
    const Ref<Label> label = Part(line, part)->Get<Label>();
    // A part without text is switched off, not just left blank.
    label->Object()->SetActive(!text.empty());
    label->SetMarked(false);
    label->SetText(text);
}
static Color ColorOf(const VirtualPlayer& player, const char* ofOthers) {
    // Without teams only the player himself has the friendly color, whatever team the others are
    // in.
    const bool isFriend = player.IsMyPlayer() || (ModeController::isTeamMode && player.Team == PlayerTeam::Mine);
    return Style::ColorOf(isFriend ? "accent" : ofOthers);
}
static void WriteName(const Ref<SceneObject>& line, const char* part, const VirtualPlayer& player) {
    Write(line, part, player.Nickname);
    Part(line, part)->Get<Label>()->SetColor(ColorOf(player, "text"));
}

// The name stands in the first row of the text, so that this has all the room.
void AppChatMessagesHandler::ShowMessage(const Relay::Player& author, const std::string& text) {
    const std::shared_ptr<VirtualPlayer> player = VirtualPlayer::Of(author);
    const Ref<SceneObject> line = Begin(_messageTemplate);
    const Color ofName = ColorOf(*player, "second"), ofText = Style::ColorOf("text");
    Part(line, "text")->Get<Label>()->SetText(ChatText::Compose(player->Nickname, ofName, text, ofText));
    Add(line);
}

// Against bots only what befell him by itself.
void AppChatMessagesHandler::ShowKillMessage(const std::shared_ptr<VirtualPlayer>& killer,
    const std::shared_ptr<VirtualPlayer>& target, const std::string& weapon) {
    // The key of a text for a death without a killer: "Left" gives "LeftKiller". Offline, a death
    // without such a text isn't shown at all.
    const std::string fate = weapon + "Killer";
    if (!ModeController::isOnline && !Localization::Has(fate)) return;
    const Ref<SceneObject> line = Begin(_killMessageTemplate);
    // What has no model in the game data isn't a weapon with a picture, and the skull takes its
    // place.
    const bool isKnown = !GameData::Text(weapon, "model").empty();
    Part(line, "weapon")->SetActive(isKnown);
    Part(line, "skull")->SetActive(!isKnown);
    if (isKnown)
        Part(line, "weapon")->Get<TextureWidget>()->SetTexture(PrizeManager::GetTexture(PrizeType::GUN, weapon));
    if (killer) WriteName(line, "killer", *killer);
    else Write(line, "killer", "");
    WriteName(line, "killed", *target);
    // The text tells what happened only where no killer is named.
    Write(line, "text", !killer && Localization::Has(fate) ? Localization::Text(fate) : "");
    Add(line);
}

// Where the last one left wins, each one counts. The dead go
// without a word, and so does the winner, behind whom nobody lives.
void AppChatMessagesHandler::ShowLeaving(const std::shared_ptr<RelayPlayer>& player) {
    const std::shared_ptr<VirtualPlayer> who = VirtualPlayer::Of(player);
    // The one who leaves may still be in the list of players, so he is left out by comparison.
    const auto playsOn = [&](const Relay::Player& one) { return one != player && !VirtualPlayer::Of(one)->IsDead; };
    if (ModeController::Rules().lastOneWins && !who->IsDead && std::ranges::any_of(Relay::Players(), playsOn))
        ShowKillMessage(nullptr, who, "Left");
}

Ref<SceneObject> AppChatMessagesHandler::Begin(const Ref<SceneObject>& source) const {
    const Ref<SceneObject> line = Copy(source, Object());
    line->SetActive(true);
    return line;
}
void AppChatMessagesHandler::Add(const Ref<SceneObject>& line) {
    _lines.push_front({line, Time::Now()});
    // Laid out at once, so that the new line is measured, and any surplus removed, without waiting
    // for the next frame.
    OnFrame();
}

void AppChatMessagesHandler::OnFrame() {
    const bool writes = AppChatController::IsOpen();
    // While he writes, the entry takes its height from the room for the lines.
    const float room = _highest - (writes && _entry ? float(_entry->Get<Widget>()->Height()) : 0);
    float height = 0;
    for (Line& line : _lines) {
        // A line is measured only while it is active; a hidden one keeps its last height, and goes
        // on counting in the sum.
        if (line.object->IsActive())
            line.height = float(line.object->Get<Widget>()->Height()) + Object()->Get<Stack>()->gap;
        height += line.height;
        // While he writes, older lines come back whatever their age, as far as there is room. The
        // newest is exempt from the limit of height, so that even a very tall one is seen.
        const bool isNews = writes || Time::Now() - line.since < _stays, isNewest = &line == &_lines.front();
        // The height is summed from the newest on, so the older ones give way: with room for 100
        // and three lines of 40, the sums are 40, 80 and 120, and the third is hidden.
        line.object->SetActive(isNews && (isNewest || height <= room));
    }
    // Measured against the full height, not the room left beside the entry, so that lines hidden
    // only by the entry can return when it closes. The last one left is never removed.
    for (; height > _highest && _lines.size() > 1; _lines.pop_back()) {
        height -= _lines.back().height;
        _lines.back().object->Destroy();
    }
}
