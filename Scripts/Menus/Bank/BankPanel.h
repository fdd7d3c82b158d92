#pragma once
#include <map>

#include "CurrencyType.h"
#include "Deeds.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "MenuBase.h"

// Where coins, gems, modules and blueprints are sold, each on a shelf of its own. What stands there comes from the
// PurchaseCatalog and from the table of blueprint packs; "BankGoods_v2_" in the configuration says which shelves there
// are, and in which order.
// Parameters: the shelf that it opens with, and how much of what is sold there somebody wants to have in all.
class BankPanel : public MenuBase {
public:
    enum class Goods { Coins, Gems, Vip, ArmorPacks, Blueprints, BuildModules, None, RoyaleTags };

    void SelectTab(Goods goods);

    // Where one gets more of a currency; None when the bank has none of it.
    static Goods GetBankElement(CurrencyType currencyType);
    static bool OpenFor(CurrencyType currencyType, int wanted = 0);  // answers whether it did

private:
    struct Shelf {
        Goods goods = Goods::None;
        Ref<Button> tab;
        Ref<SceneObject> packs, pack;  // where they stand, and what they are copies of
        std::string hint;

        DESCRIBE(Shelf, (), (goods, tab, packs, pack, hint))
    };
    std::vector<Shelf> _shelves;
    Ref<Label> _hint;
    std::map<Goods, int> _wanted;

    void OnCreated() override;
    void OnShow() override;
    void ShowShelf(Goods goods, int wanted);
    void Fill(const Shelf& shelf);
    void ShowMissing();
    void ForgetWish(const Deeds::Bought& bought);

    DESCRIBE(BankPanel, (MenuBase), (SelectTab), (_shelves, _hint))
};
DESCRIBE_ENUM(BankPanel::Goods, (Coins, Gems, Vip, ArmorPacks, Blueprints, BuildModules, None, RoyaleTags))
