#include "ChangeCameraNames.h"

#include "Engine/Data/Localization.h"
#include "Events.h"
#include "Extenders.h"
#include "NameController.h"

void ChangeCameraNames::OnCreated() {
    instance = this;
    NameController::AlwaysSeeEnemies = false;  // of the battle before
    Events::OnMatchCompleted.Add({this, [this] { ActiveOnGUINames(false); }});
}

Ref<SceneObject> ChangeCameraNames::CreateName(const VirtualPlayer& player, const Ref<SceneObject>& character, const std::string& prefix) const {
    constexpr size_t most = 25;  // characters
    const Ref<SceneObject> name = Copy("UITemplates/Name", At(Object()));
    name->Get<NameController>()->Init(character, prefix + Text::Cut(StringExtender::CleanBBCode(player.Nickname), 0, most));
    return name;
}
Ref<SceneObject> ChangeCameraNames::CreateName(const std::shared_ptr<RelayPlayer>& player, const Ref<SceneObject>& character) const {
    const int level = player->Properties().Get<int>("Level").value_or(0);
    return CreateName(*VirtualPlayer::Of(player), character, Localization::Text("0400") + " " + std::to_string(level) + ". ");
}
