/*
 * Gets the same loot into all games of a room. Once onPlan comes, WaitForPACK repeats until
 * something is laid out: it loads the loot it was told of, or draws some when it is this game's
 * turn. CreateResource saves a draw on the server and sends its number, which DataPreparedToLoad
 * receives elsewhere. Both ways end in CreateObjects, which sets _isLaidOut and so ends the loop.
 */
#include "LootController.h"

#include "BattleRoyaleTimer.h"
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Engine/Rooms/NetworkView.h"
#include "Engine/Rooms/Relay.h"
#include "SceneObjectInstantiater.h"

void LootController::OnCreated() {
    BattleRoyaleTimer::onPlan.Add({this, [this] { Start(WaitForPACK()); }});
}

// The master alone draws it, for a while. The others' clocks may be a little ahead.
bool LootController::IsMasters() const {
    constexpr double patience = 35;
    return !_begun || Time::Now() < _begun + patience;
}
Routine LootController::WaitForPACK() {
    constexpr float patience = 15;  // seconds
    _begun = Time::Now();
    for (size_t turn = 0; !_isLaidOut; turn++) {
        const std::vector<Relay::Player> players = Relay::Players();
        const bool isMasters = IsMasters() || players.empty();
        // If the awaits took no time, turns 0 to 2 would fall at 0, 15 and 30 s and be the
        // master's; turn 3, at 45 s, would go to players[3], or with three players to players[0].
        const bool isMyTurn = isMasters ? Relay::IsMaster() : players[turn % players.size()]->IsLocal();
        if (_told) co_await Load(*_told);
        else if (isMyTurn) co_await CreateResource();
        if (!_isLaidOut) co_await Seconds(patience);
    }
}

// One that the server doesn't have is never laid out: the others would see nothing of it.
Routine LootController::CreateResource() {
    const auto newId = [] { return SceneObjectInstantiater::Instance->GetGeneratedID(); };
    const LootPack::Items items = LootPack::Draw(LootPlace::All(), newId);
    // Offline there is nobody to tell, so the draw is laid out at once.
    if (!Relay::IsOffline()) {
        const auto reply = DAL::Common::MapCacheAPI::Save(LootPack::Write(items), Scenes::Active().Name());
        co_await reply->WaitUntilComplete();
        if (!reply->Succeeded() || !reply->Result()->Value) co_return Log::Error("The server didn't take the loot");
        if (_isLaidOut || _told || (IsMasters() && !Relay::IsMaster())) co_return;  // another has taken over meanwhile
        _view->Call("DataPreparedToLoad", NetworkView::Target::Others, {*reply->Result()->Value, 0});
    }
    CreateObjects(items);
}

void LootController::DataPreparedToLoad(int64_t mapId, int) {
    // In the master's time a number from anybody else is ignored; later whoever has the turn may
    // send it.
    if (_isLaidOut || (IsMasters() && NetworkView::Sender() != Relay::Master())) return;
    // Kept so that WaitForPACK can try again if this load fails.
    _told = mapId;
    Start(Load(mapId));
}
Routine LootController::Load(int64_t mapId) {
    const auto reply = DAL::Common::MapCacheAPI::Load(mapId);
    co_await reply->WaitUntilComplete();
    // WaitForPACK may have started a load of its own meanwhile; without this the loot would be
    // created twice.
    if (_isLaidOut) co_return;
    std::optional<LootPack::Items> items;
    if (reply->Succeeded() && reply->Result()->Value) items = LootPack::Read(*reply->Result()->Value);
    if (!items || !LootPack::Fits(*items, LootPlace::All())) {
        // A failed request keeps the number for another try.
        if (reply->Succeeded()) _told.reset();  // it is no loot: the next master may draw some
        co_return Log::Error("The loot can't be loaded");
    }
    CreateObjects(*items);
}

void LootController::CreateObjects(const LootPack::Items& items) {
    _isLaidOut = true;
    const std::vector<LootPlace> places = LootPlace::All();
    for (const LootPack::ItemData& item : items) {
        // The index is within the list: Draw counted the same places, and Load lets nothing
        // through that Fits refuses.
        const Pose& pose = places[size_t(item.IndexOfPlace)].pose;
        // Things to break have a type below zero and stand right on the point; pickups float half
        // a meter above it.
        const Vector3 place = pose.position + Vector3::Up * (item.Type >= 0 ? Loot::Above : 0);
        SceneObjectInstantiater::Instance->Create(place, pose.rotation, item.ObjId, item.Id, item.Type, {});
    }
}
