#pragma once
#include "MenuBase.h"
#include "PasswordCheckPanel.h"
#include "RoomSlot.h"

// The rooms of the chosen mode that suit the player. He joins one of them, or lets chance choose.
class SelectRoomPanel : public MenuBase {
public:
    void OnRefresh();
    void OnRandomClick();
    void Back() override { _passwordCheck->Object()->IsActive() ? _passwordCheck->OnCancel() : Close(); }

private:
    Ref<SceneObject> _roomSlotTemplate, _roomsGrid, _empty;
    Ref<PasswordCheckPanel> _passwordCheck;
    std::vector<RelayRoom> _availableRooms;

    void OnShow() override { OnRefresh(); }
    void LookAgain(void (SelectRoomPanel::*then)());  // once he is in the lobby
    void UpdateRoomList();
    void JoinAny();
    void OnRoomClick(const RelayRoom& room);
    void JoinRoom(const RelayRoom& room, const std::string& password = "");
    void TellWhyNot(const std::string& why);

    DESCRIBE(SelectRoomPanel, (MenuBase), (OnRefresh, OnRandomClick),
        (_roomSlotTemplate, _roomsGrid, _empty, _passwordCheck))
};
