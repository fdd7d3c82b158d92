#include "ReturnToRoom.h"

#include "Battle.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "LoadingMenuController.h"
#include "LostWay.h"
#include "MenuController.h"
#include "RatingController.h"
#include "RelayController.h"

void ReturnToRoom::OnFirstRun() {
    _room = Relay::Room() ? Relay::Room()->name : "";
    Events::cancelButton.Add({this, &ReturnToRoom::GiveUp});
}
void ReturnToRoom::OnPlayerPropertiesChanged(const Player& player, const RelayProperties&) {
    if (!player->IsLocal() || !Relay::Room()) return;
    _mine = player->Properties();
    _mine.Set("Defeated", false);
    _mine.Remove("Squad");  // it may have changed since, and is told anew
}

void ReturnToRoom::Begin() {
    _isConnecting = false;
    _returning = Start(Return());
}
Routine ReturnToRoom::Return() {
    while (_isAway || MenuController::IsAnyOpened()) co_await EndOfFrame();
    if (RelayController::HasLeft()) co_return;  // by that menu
    LoadingMenuController::Instance()->SetLoadingReconnect(true, true);
    co_await RealSeconds(1);
    _isConnecting = true;
    Relay::Connect();
    while (!Relay::IsInLobby()) co_await NextFrame();
    Relay::JoinRoom(_room);
    while (true) co_await NextFrame();
}
void ReturnToRoom::OnJoinedRoom() {
    if (!_returning.IsRunning()) return;
    _returning.Stop();
    Relay::LocalPlayer()->SetProperties(_mine);
    RatingController::Instance().FinishRatingBattle(MatchResult::Leave);  // the match goes on: he hasn't lost it
    LoadingMenuController::Instance()->SetLoadingReconnect(true);         // from here on there is nothing to give up
    Scenes::Load(Scenes::Active().Name());
}
// The others can be reached again, but have left it, too.
void ReturnToRoom::OnJoinRoomFailed(int, const std::string&) { End(Localization::Text("rooms.gone")); }
void ReturnToRoom::GiveUp() { End(LostWay::Why("0135")); }
void ReturnToRoom::End(const std::string& why) {
    if (!_returning.IsRunning()) return;
    _returning.Stop();
    Battle::Leave(why);
}
