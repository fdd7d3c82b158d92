#pragma once
#include "MenuBase.h"
#include "ShopDetails.h"
#include "ShopSlot.h"

// The shop. A category shows the best of each of its pages, a page all that it has; the way back leads from one to the
// other.
// Parameters: the category, a page of it, and an item that is looked at.
class ShopController : public MenuBase {
public:
    static inline Ref<ShopController> instance;

    void OpenShop(const std::string& category, const std::string& page);
    void OnCategoryChose(const std::string& categoryName);
    void OnPageChange(const std::string& pageName);
    void Back() override;

private:
    struct Category {
        std::string name, title, text;
        Ref<Button> button;

        DESCRIBE(Category, (), (name, title, text, button))
    };
    std::vector<Category> _categories;
    Ref<Label> _title;
    Ref<ShopDetails> _details;
    Ref<ShopStage> _stage;
    Ref<ScrollView> _list;
    Vector2 _shelvesPosition;           // to which the way back from a page leads
    Ref<SceneObject> _shelves, _shelf;  // of the pages, and what they are copies of
    Ref<SceneObject> _slots, _slot;     // of one page
    Ref<ShopSlot> _chosen;
    std::string _category, _pageName;
    std::vector<ShopItem> _seen;  // since he came to the category

    void OnCreated() override;
    void OnShow() override;
    void OnHide() override;
    void Clear();
    void Put(const std::vector<ShopItem>& items, const Ref<SceneObject>& into);
    void LeaveCategory();
    static void OpenBlueprints();
    void Select(const Ref<ShopSlot>& slot);
    std::vector<Ref<ShopSlot>> Slots() const { return _list->Object()->GetAllBelow<ShopSlot>(); }
    void ShowShelves(const Category& category);
    Routine ShowChosen();
    Routine ShowNew();
    Vector2 PositionToSee(const ShopSlot& slot) const;
    void OnFrame() override;
    void ChooseNext(Vector2 way);
    void Refresh();

    DESCRIBE(ShopController, (MenuBase), (OpenShop, OnCategoryChose, OnPageChange),
        (_categories, _title, _details, _stage, _shelves, _shelf, _slots, _slot))
};
