#pragma once
#include "BlueprintPack.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"

// A pack of blueprints on the bank's shelf. A click shows what is in it, and there it is bought.
class BattleRoyaleBankItem : public Component {
public:
    void Initialize(const std::string& packKey);
    void ShowPack();

private:
    std::string _packKey;
    Ref<Label> _title, _count, _price;
    Ref<TextureWidget> _picture;
    Ref<SceneObject> _block;  // covers it while the player has no use for it

    void OnActivated() override { BlueprintController::onChanged.Add({this, &BattleRoyaleBankItem::Block}); }
    void OnDeactivated() override { BlueprintController::onChanged.Remove({this, &BattleRoyaleBankItem::Block}); }
    void Block();

    DESCRIBE(BattleRoyaleBankItem, (Component), (ShowPack), (_title, _count, _price, _picture, _block))
};
