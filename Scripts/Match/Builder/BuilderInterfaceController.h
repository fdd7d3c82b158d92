#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// The palette at the right of the builder's screen: its tabs lead to all that one builds with.
class BuilderInterfaceController : public Component {
public:
    enum class BuilderMenu { Terrain, Elements, Special };

    static inline Ref<BuilderInterfaceController> instance;
    static constexpr float PaletteBegins = 0.7f;  // as a share of the screen's width

    void CreateSlots(BuilderMenu menu, int section);
    void RecreateSlots();
    void UpdateCountElements();
    void ShowTextField(const std::string& element);  // what it is; empty: nothing
    void TellToDrag() const;

    void Walk();
    void TurnView(float degrees);
    void BuyBlocks();

    // Of the land and the sky, by its name: the map gets it, and whether it has it.
    static void EquipElement(const std::string& name);
    static bool IsEquipped(const std::string& name);

private:
    struct Tab {
        Ref<Button> button;
        BuilderMenu menu = BuilderMenu::Elements;
        int section = 0;    // of blocks: their category
        std::string title;  // the key of a text
        DESCRIBE(Tab, (), (button, menu, section, title))
    };
    std::vector<Tab> _tabs;
    Ref<Label> _title, _name, _aboutName, _aboutText;
    Ref<SceneObject> _about;
    Ref<SceneObject> _shelves;                            // where they stand
    Ref<SceneObject> _shelf, _elementSlot, _terrainSlot;  // what they and their slots are copies of
    Ref<SceneObject> _rotateCamera, _magnet, _more, _notLoaded;
    Ref<SceneObject> _hint;  // how it goes: beside blocks, while none stands on the map
    BuilderMenu _menu = BuilderMenu::Elements;
    int _section = 0;

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override;

    DESCRIBE(BuilderInterfaceController, (Component),
        (CreateSlots, RecreateSlots, UpdateCountElements, Walk, TurnView, BuyBlocks, EquipElement),
        (_tabs, _title, _name, _about, _aboutName, _aboutText, _shelves, _shelf, _elementSlot, _terrainSlot,
            _rotateCamera, _magnet, _more, _notLoaded, _hint))
};
DESCRIBE_ENUM(BuilderInterfaceController::BuilderMenu, (Terrain, Elements, Special))
