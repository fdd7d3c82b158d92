#pragma once
#include <array>

#include "BattleRoyaleResources.h"
#include "BlocksParamsData.h"
#include "BuildGrid.h"
#include "Dal/Marrow/Legacy/MapCraft.h"

class BuildInGameElement;
class PlayerManager_2;

// A block that the player can build in a battle.
struct BuildInGameElementData {
    int id = 0;
    BattleRoyaleResources::Amounts needResources{};

    std::string Key() const { return Marrow::Legacy::MapCraft::ProductPosition::NameOf(id); }
    std::string Icon() const { return BlocksParamsItem::PictureOf(Key()); }
};

// Whether this machine's player builds, and what: one block of each form. While he does, he has the tool for it in his
// hand, and a block of light before him shows where the next one goes. Taking anything else into the hand ends it, and
// so do his death and the end of the match.
class BuildInGameController : public Component {
public:
    static inline Ref<BuildInGameController> instance;  // none where nobody builds
    static constexpr int BUILD_IN_GAME_SLOT_COUNT = int(BlockForm::Count);
    static constexpr const char* buildWeapon = "Weapon_100";
    static inline int LastBuildSlot = 0;        // from 0
    static inline HandlerList<> onModeChanged;  // he begins or ends it, or takes another block
    BEGINS_ANEW(LastBuildSlot)

    static std::array<BuildInGameElementData, BUILD_IN_GAME_SLOT_COUNT> GetElements();
    static bool WeCanBuildSomething();  // he can pay for at least one

    bool IsBuilding() const { return _isBuilding; }
    void SetBuilding(bool builds);
    void SelectElement(int slot, bool deleteOld = true);
    void DeselectElement();
    const Ref<BuildInGameElement>& CurrentElement() const { return _currentElement; }  // none while he doesn't build

private:
    bool _isBuilding = false;
    Ref<BuildInGameElement> _currentElement;

    void OnCreated() override;
    void Leave();

    DESCRIBE(
        BuildInGameController, (Component), (LastBuildSlot, IsBuilding, SetBuilding, SelectElement, DeselectElement))
};
