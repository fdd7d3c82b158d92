#pragma once
#include "BlocksParamsData.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Interface/Interface.h"
#include "Events.h"
#include "MainScreenController.h"
#include "MenuController.h"
#include "PopupUiHandler.h"
#include "UserCraftItems.h"

// More ways to show the blocks of the map builder.

// A kind of block that something takes: how many it needs, and how many the player has.
class ResourceSlot : public Component {
public:
    void Init(int id, int category) {
        curId = id;
        curCategory = category;
        Icon->Object()->SetActive(true);
        Amount->Object()->SetActive(true);
        const std::string block = Marrow::Legacy::MapCraft::ProductPosition::NameOf(id);
        Icon->SetTexture(Texture::Load(BlocksParamsItem::PictureOf(block)));
        _avaialbeAmount = UserCraftItems::GetCount(id);
    }
    void SetNeedAmount(int needAmount) {
        _needAmount = needAmount;
        NotEnoughResources = _avaialbeAmount < needAmount;
        const std::string color = NotEnoughResources ? "[ff0000]" : "[ffffff]";
        Amount->SetText(color + std::to_string(needAmount) + "[ffffff]/" + std::to_string(_avaialbeAmount));
    }
    int GetMaxCraftAvailable() const { return _needAmount ? _avaialbeAmount / _needAmount : 0; }
    void SetSlotOff() {
        Icon->Object()->SetActive(false);
        Amount->Object()->SetActive(false);
        NotEnoughResources = false;
    }
    bool NotEnoughResources = false;

private:
    Ref<TextureWidget> Icon;
    Ref<Label> Amount;
    int _avaialbeAmount = 0, _needAmount = 0, curId = 0, curCategory = 0;

    void OnCreated() override {
        Events::onUpdateCraftInfo.Add({this, &ResourceSlot::UpdateSlot});
        SetSlotOff();
    }
    void UpdateSlot() {
        if (curId > 0) Init(curId, curCategory);
    }

    DESCRIBE(ResourceSlot, (Component), (Init, SetNeedAmount, GetMaxCraftAvailable, SetSlotOff, NotEnoughResources),
        (Icon, Amount))
};

// Leads from a menu to the workbench.
class OpenCraftPanel : public Component {
public:
    void Open() {
        MainScreenController::SwitchToCraft();
        for (const MenuType menu : {MenuType::QuickBattle, MenuType::ModeSelect}) MenuEvents::CloseMenuEvent(menu);
    }

private:
    DESCRIBE(OpenCraftPanel, (Component), (Open))
};

// Is only there for who has blocks of a kind, as games of before have counted them.
class IsContainBlocksButton : public Component {
    int blockType = 0;
    Ref<SceneObject> button;

    void OnActivated() override {
        const auto isOwned = [this](const std::string& key) {
            if (GameData::Whole(key, "TypeBlockShop") != blockType) return false;
            return StoredSettings::Account().Get("MaxCount" + key, 0) > 0;
        };
        button->SetActive(std::ranges::any_of(GameData::Items("BlocksParams"), isOwned));
    }

    DESCRIBE(IsContainBlocksButton, (Component), (), (blockType, button))
};

// What tells apart the things of a scene.
class ObjInstantant : public Component {
public:
    bool Mine = false;
    int ID = 0;

    DESCRIBE(ObjInstantant, (Component), (Mine, ID))
};

// A window that says more about a block.
class CraftInfoPopupHandler : public PopupUiHandler {
    DESCRIBE(CraftInfoPopupHandler, (PopupUiHandler), ())
};

// A second shop of blocks.
class CraftShopPanel : public MenuBase {
    DESCRIBE(CraftShopPanel, (MenuBase), ())
};
