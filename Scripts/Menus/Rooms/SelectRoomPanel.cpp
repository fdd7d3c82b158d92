/*
 * Lists the rooms of the selected mode and brings the player into one of them. Showing or
 * refreshing the panel waits for the lobby in LookAgain and then rebuilds the rows; the random way
 * does the same unless he is in the lobby already. A click on a row and a random choice both lead
 * to JoinRoom, and what stands against joining is told through TellWhyNot.
 */
#include "SelectRoomPanel.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/ScrollView.h"
#include "GroupController.h"
#include "LoadingMenuController.h"
#include "Messages.h"
#include "ModeSelectPanel.h"
#include "OwnRoom.h"
#include "RelayController.h"
#include "RoomFilter.h"

void SelectRoomPanel::LookAgain(void (SelectRoomPanel::*then)()) {
    if (!RelayController::Instance() || !LoadingMenuController::Instance()) return;  // the panel alone
    // The connection may come after the panel is gone, hence the Ref and its test.
    RelayController::InvokeOnConnect([self = Ref(this), then] {
        RelayController::StayInLobby();
        if (self) (self.Get()->*then)();
    });
}
void SelectRoomPanel::OnRefresh() { LookAgain(&SelectRoomPanel::UpdateRoomList); }
// Whoever has given up the way into a room has left the lobby, too, and knows no rooms.
void SelectRoomPanel::OnRandomClick() {
    if (Relay::IsInLobby()) JoinAny();
    else LookAgain(&SelectRoomPanel::JoinAny);
}

void SelectRoomPanel::UpdateRoomList() {
    // The rows are copies of the template, so it must outlive them.
    for (const Ref<SceneObject>& row : _roomsGrid->Children())
        if (row != _roomSlotTemplate) row->DestroyNow();
    _availableRooms = RoomFilter::RoomsToChoose(ModeSelectPanel::SelectedMode);
    _empty->SetActive(_availableRooms.empty());
    _empty->Get<Label>()->SetText(Localization::Text("rooms.empty", OwnRoom::HowToGet()));
    for (const RelayRoom& room : _availableRooms) {
        const Ref<SceneObject> row = Copy(_roomSlotTemplate, _roomsGrid);
        row->SetActive(true);
        row->Get<RoomSlot>()->Init(room);
        row->Get<Button>()->onClick.Add({this, [this, room] { OnRoomClick(room); }});
    }
    _roomsGrid->GetAbove<ScrollView>()->Reset();
}

void SelectRoomPanel::OnRoomClick(const RelayRoom& room) {
    // A full room goes straight to JoinRoom, which refuses it before the player types a password
    // for nothing.
    if (!room.hasPassword || RoomFilter::IsFull(room)) return JoinRoom(room);
    _passwordCheck->OnPassword = [this, room](const std::string& password) { JoinRoom(room, password); };
    _passwordCheck->Ask();
}
void SelectRoomPanel::JoinAny() {
    // Chance picks from a fresh list. Of 5 rooms, 3 with a password and 1 other that is full, one
    // is left; with none left, the message depends on whether there were rooms to begin with.
    UpdateRoomList();
    std::vector<RelayRoom> open = _availableRooms;
    std::erase_if(open, [](const RelayRoom& room) { return room.hasPassword || RoomFilter::IsFull(room); });
    if (open.empty()) {
        const char* const why = _availableRooms.empty() ? "rooms.empty" : "rooms.noneOpen";
        return Messages::Show(Localization::Text(why, OwnRoom::HowToGet()), 4);
    }
    JoinRoom(open[size_t(Random::Between(0, int(open.size())))]);
}

void SelectRoomPanel::JoinRoom(const RelayRoom& room, const std::string& password) {
    if (RoomFilter::IsFull(room)) return TellWhyNot(Localization::Text("0125"));
    if (GroupController::IsLed()) return TellWhyNot(Localization::Text("1184"));
    const int mode = room.properties.Get<int>("Mode").value_or(0);
    // Whoever knows somebody there wants no other room.
    const bool knowsSomebody = room.hasPassword || room.properties.Get<bool>("IsCustomMap").value_or(false);
    // room is a reference and this may run later, so name, mode and password go along as copies.
    RelayController::InvokeOnConnect([=, name = room.name, self = Ref(this)] {
        if (!knowsSomebody) return RelayController::JoinRoom(name, mode, true);
        const auto tellWhyNot = [self](const std::string& why) {
            if (self) self->TellWhyNot(why);
        };
        RelayController::JoinOnly(name, mode, tellWhyNot, password);
    });
}
void SelectRoomPanel::TellWhyNot(const std::string& why) {
    // While the password window is open, the reason becomes its question and he can try again.
    if (_passwordCheck->Object()->IsActive()) _passwordCheck->Ask(why);
    else Messages::Show(why, 4);
}
