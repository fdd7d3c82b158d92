#include "NetworkController.h"

#include <algorithm>

#include "ArmorController.h"
#include "BotPanel.h"
#include "Events.h"
#include "GlobalVariables.h"
#include "Maps.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerManager_2.h"
#include "PrefsControl.h"
#include "UserData.h"
#include "WeaponData.h"

void NetworkController::OnCreated() {
    instance = this;
    Relay::SetOffline(!ModeController::isOnline);
    InitGlobalParams();
    CreatePlayer();
    Events::onMyPlayerDeath.Add({this, [] { SetDefeated(true); }});
}

void NetworkController::InitGlobalParams() { GlobalVariables::maxPlayerHealth = float(PrefsControl::GetHPbyLevel(UserData::Level)); }

void NetworkController::CreatePlayer() {
    if (ModeController::isOnline && !Relay::Room()) return;  // the way to the others was lost; DisconnectAFKController leads him back
    if (!ModeController::isBattleRoyale) WeaponData::Instance().FillWithFreeWeapons();
    const Pose place = FindRespown();
    const Ref<SceneObject> player =
        ModeController::isOnline ? Relay::Create("Player", {place.position, place.rotation}) : Copy("Player", At(place.position, place.rotation));
    ArmorController::Instance()->CalculateArmorBonus();  // what he wears counts from the start
    player->Get<PlayerManager_2>()->Rebirth(true);
}

void NetworkController::SetDefeated(bool state) {
    if (!instance) return;
    instance->CancelCalls("TellDefeated");
    if (state) instance->CallLater("TellDefeated", 1);
    else Relay::LocalPlayer()->SetProperties({{"Defeated", false}});
}

static std::string PlacesOfMode() {
    const ModeRules& rules = ModeController::Rules();
    return std::string(rules.begins) + (!rules.hasSides ? "" : GlobalVariables::myTeam == 1 ? "_A" : "_B");
}
static bool SomebodyIsNear(const Vector3& place) {
    const auto isNear = [&](const auto& one) { return Vector3::Distance(one->Object()->Position(), place) < 1.5f; };
    return std::ranges::any_of(Scenes::FindAll<PlayerManager_2>(), isNear) || (BotPanel::Instance && std::ranges::any_of(BotPanel::Instance->AllBots(), isNear));
}

std::vector<Pose> NetworkController::Places(const std::string& name) {
    std::vector<Pose> places;
    for (const Ref<Model>& map : Scenes::FindAll<Model>())
        if (map->Data() && map->Data()->isMap)
            for (const ModelData::Point& point : map->Data()->points)
                if (point.name == name) places.push_back(point.pose);
    return places;
}
Pose NetworkController::FindRespown() {
    std::vector<Pose> places = Places(PlacesOfMode());
    if (places.empty()) places = Places("Spawn");  // the map has no sides
    if (places.empty()) {
        Log::Error("The map has no places to begin at");
        return {};
    }
    Random::Shuffle(places);
    const auto free = std::ranges::find_if_not(places, [](const Pose& place) { return SomebodyIsNear(place.position); });
    return free == places.end() ? places[0] : *free;
}

float NetworkController::LowestHeight() {
    constexpr float usual = -10;
    const std::string map = Scenes::Active().Name();
    return Maps::MapExistInGameData(map) ? Maps::Get(map).Height : usual;
}
