/*
 * Makes a name when another player or a bot appears. OnCreated subscribes to both kinds of
 * arrival, and either way ends in Make, which copies the name template below this object and hands
 * its NameController the character and a function that reads the text. As the names hang below
 * this object, ActiveOnGUINames switches them all together.
 */
#include "ChangeCameraNames.h"

#include "BotPanel.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/RelayPlayer.h"
#include "Events.h"
#include "Extenders.h"
#include "GroupController.h"
#include "ModeController.h"
#include "NameController.h"
#include "PlayerManager_2.h"

void ChangeCameraNames::OnCreated() {
    instance = this;
    NameController::AlwaysSeeEnemies = false;  // of the battle before
    Events::OnMatchCompleted.Add({this, [this] { ActiveOnGUINames(false); }});
    PlayerManager_2::onOther.Add(
        {this, [this](const PlayerManager_2& other) { CreateName(other.Owner(), other.Object()); }});
    BotPanel::onSpawned.Add({this, [this](const BotController& bot) { CreateName(bot.VirtualPlayer, bot.Object()); }});
}

Ref<SceneObject> ChangeCameraNames::CreateName(
    const std::shared_ptr<VirtualPlayer>& player, const Ref<SceneObject>& character, std::optional<int> level) const {
    return Make([player] { return player->Nickname; }, character, level);
}
Ref<SceneObject> ChangeCameraNames::Make(
    const std::function<std::string()>& nickname, const Ref<SceneObject>& character, std::optional<int> level) const {
    // A function rather than a finished string: whoever calls it gets the nickname as it is then,
    // while the level stays what it was when the name was made. Cleaning goes before cutting, so
    // the 25 count for the cleaned name.
    const auto read = [nickname, level] {
        constexpr size_t most = 25;  // characters
        const std::string own = Text::Cut(StringExtender::CleanName(nickname()), 0, most);
        return level ? Localization::Text("0400") + " " + std::to_string(*level) + ". " + own : own;
    };
    const Ref<SceneObject> name = Copy("UITemplates/Name", At(Object()));
    name->Get<NameController>()->Init(character, read);
    return name;
}
Ref<SceneObject> ChangeCameraNames::CreateName(
    const std::shared_ptr<RelayPlayer>& player, const Ref<SceneObject>& character) const {
    // Sides may part a squad.
    const bool isOfSquad = !ModeController::isTeamMode && GroupController::IsMember(player->UserId());
    // A stranger without this property is shown with level 0, since an optional that holds 0 still
    // holds something.
    const int level = player->Properties().Get<int>("Level").value_or(0);
    const Ref<SceneObject> name =
        Make([player] { return player->nickname; }, character, isOfSquad ? std::nullopt : std::optional(level));
    // Set only after Make has run Init, so Init can't build on it.
    name->Get<NameController>()->isOfSquad = isOfSquad;
    return name;
}
