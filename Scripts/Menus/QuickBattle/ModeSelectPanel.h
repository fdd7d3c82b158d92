#pragma once
#include "Engine/Interface/Label.h"
#include "MenuBase.h"
#include "RadioButtonMap.h"
#include "RadioButtonMode.h"
#include "RadioGroupObject.h"

// The player chooses a mode and one of its maps, and joins others there.
class ModeSelectPanel : public MenuBase {
public:
    static inline int SelectedMode = 0;  // the last one that was chosen here
    BEGINS_ANEW(SelectedMode)
    static bool IsFriendly();  // people play on maps of their own there

    void SetModeDescription(int modeID);  // chooses it
    void DescribeMode();
    void OnBattle();
    void OnRooms();

private:
    Ref<RadioGroupObject> _mode, _map;
    Ref<Label> _modeDescriptionLabel;
    Ref<SceneObject> _mapSlotTemplate, _gridMaps;

    void OnShow() override;
    void OfferModes(const std::vector<Ref<RadioButtonMode>>& modes);
    void ChooseMode(int modeID);
    Ref<RadioButtonMap> AddMap(const std::string& map);
    void DestroyModeSlots();
    Routine ResetPos();
    static void RelaySwitcher(const std::string& map);

    DESCRIBE(ModeSelectPanel, (MenuBase), (SetModeDescription, DescribeMode, OnBattle, OnRooms),
        (_mode, _map, _modeDescriptionLabel, _mapSlotTemplate, _gridMaps))
};
