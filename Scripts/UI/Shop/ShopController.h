#pragma once
#include "MenuBase.h"
#include "ShopDetails.h"
#include "ShopSlot.h"

// The shop. Each category has pages, each page its items; the way back leads from one to the other.
// Parameters: the category, and a page of it.
class ShopController : public MenuBase {
public:
    static inline Ref<ShopController> instance;

    MenuType Type() const override { return MenuType::Shop; }
    void OpenShop(const std::string& category, const std::string& page);
    void OnCategoryChose(const std::string& categoryName);
    void OnPageChange(const std::string& pageName);
    void Close() override;  // one step back

private:
    struct Category {
        std::string name, title, text;
        Ref<Button> button;

        DESCRIBE(Category, (), (name, title, text, button))
    };
    struct Page {
        std::string category, name, title;

        DESCRIBE(Page, (), (category, name, title))
    };
    std::vector<Category> _categories;
    std::vector<Page> _pages;
    Ref<Label> _title;
    Ref<ShopDetails> _details;
    Ref<ShopStage> _stage;
    Ref<SceneObject> _pagesScroll, _pageCards, _pageCard;  // the list of pages, what stands in it, and what that is copies of
    Ref<SceneObject> _slotsScroll, _slots, _slot;
    std::string _category, _pageName;

    void OnCreated() override;
    void OnShow() override;
    void OnHide() override;
    void SetSlotsGrid();
    void UpdateNotifics();
    void Select(const Ref<ShopSlot>& slot);
    void Refresh();

    DESCRIBE(ShopController, (MenuBase), (OpenShop, OnCategoryChose, OnPageChange),
        (_categories, _pages, _title, _details, _stage, _pagesScroll, _pageCards, _pageCard, _slotsScroll, _slots, _slot))
};
