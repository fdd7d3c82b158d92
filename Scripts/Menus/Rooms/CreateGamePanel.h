#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Slider.h"
#include "Engine/Interface/TextInput.h"
#include "MenuBase.h"
#include "RadioGroupObject.h"

class RadioButtonMap;

// The player opens a room of his own: on a map of the mode that he has chosen, for so many players, with a password if
// he likes. Parameter: the mode, if it wasn't chosen in ModeSelectPanel.
class CreateGamePanel : public MenuBase {
public:
    void OnLimitBarChange();
    void OnCreateClick();

private:
    Ref<RadioGroupObject> _map;
    Ref<SceneObject> _mapSlotTemplate, _gridMaps;
    Ref<TextInput> _roomName, _roomPassword;
    Ref<Label> _playersLimitLabel;
    Ref<SceneObject> _invitation;    // in place of his own map
    Ref<SceneObject> _playersLimit;  // the map says how many there can be
    Ref<Label> _whyNone;
    Ref<Button> _open;
    Ref<Slider> _playersLimitBar;
    int _currentMode = 0, _playerLimit = 0;

    void OnShow() override;
    void CreateMaps();
    static void ShowOwn(const RadioButtonMap& slot);
    void OnMapClick(const std::string& map);

    DESCRIBE(CreateGamePanel, (MenuBase), (OnLimitBarChange, OnCreateClick),
        (_map, _mapSlotTemplate, _gridMaps, _roomName, _roomPassword, _playersLimitLabel, _playersLimitBar,
            _playersLimit, _invitation, _whyNone, _open))
};
