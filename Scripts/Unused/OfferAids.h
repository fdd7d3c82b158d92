#pragma once
#include <algorithm>

#include "Engine/Data/Json.h"
#include "Engine/Interface/Widget.h"
#include "Engine/Text/DateTime.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "Offer.h"
#include "UIItemSlot.h"

// For a window of all offers, with tabs: the garage of this edition has a banner for each instead.

// What a server may say of all offers.
struct OfferData {
    uint8_t Id = 0, State = 0;  // Id: the kind
    int64_t Start = 0, End = 0;

    DateTime dateStart() const { return DateTime(Start); }
    DateTime dateEnd() const { return DateTime(End); }
    DESCRIBE(OfferData, (), (Id, State, Start, End))
};
struct OfferRentItem {
    uint8_t OfferId = 0, Index = 0, Available = 0;

    DESCRIBE(OfferRentItem, (), (OfferId, Index, Available))
};
struct OfferRequest {
    int64_t sender = 0;
    std::string entity;
    std::vector<OfferData> Offers;
    std::vector<OfferRentItem> Items;

    DESCRIBE(OfferRequest, (), (sender, entity, Offers, Items))
};

// An offer that others find by its kind. The last one of a kind counts.
class TimedOffer : public Offer {
public:
    enum class Type : uint8_t {
        None,
        Champion,
        ItemsSale,
        SuperSale,
        Hamster,
        Blackmarket,
        Crystal,
        UndeadRise,
        ForgottenEvil,
        Champion2,
        SuperSale2,
        Hamster2,
        Winter
    };

    static inline OfferRequest UserData;
    static void SuccessDownload(const std::string& result) {
        UserData = {};
        if (!result.empty() && result != "[]") Json::Read(result, UserData);
    }

    static bool IsActiveNow(Type type) {
        const auto found = _all.find(type);
        return found != _all.end() && found->second && found->second->OfferActive();
    }
    static bool HaveActiveOffers() {
        return std::ranges::any_of(_all, [](const auto& one) { return IsActiveNow(one.first); });
    }

private:
    static inline std::map<Type, Ref<TimedOffer>> _all;
    BEGINS_ANEW(UserData, _all)
    Type type = Type::None;

    void OnCreated() override { _all[type] = this; }

    DESCRIBE(TimedOffer, (Offer), (), (type))
};
DESCRIBE_ENUM(TimedOffer::Type,
    (None, Champion, ItemsSale, SuperSale, Hamster, Blackmarket, Crystal, UndeadRise, ForgottenEvil, Champion2,
        SuperSale2, Hamster2, Winter))

// A tab of that window.
class OfferButton : public Component {
public:
    void SetSelected() {
        for (const Ref<OfferButton>& one : Scenes::FindAll<OfferButton>()) one->selector->SetActive(one == this);
    }

private:
    TimedOffer::Type offerType = TimedOffer::Type::None;
    Ref<SceneObject> selector;  // marks the chosen one

    DESCRIBE(OfferButton, (Component), (SetSelected), (offerType, selector))
};

// Two buttons that open it with an offer, while that is there.
class PanelOffersOpener : public Component {
public:
    void OpenBleckmarket() { OpenIfActive(TimedOffer::Type::Blackmarket); }
    void OpenCrystal() { OpenIfActive(TimedOffer::Type::Crystal); }

private:
    static void OpenIfActive(TimedOffer::Type type) {
        if (TimedOffer::IsActiveNow(type)) MenuEvents::OpenMenuEvent(MenuType::OffersPanel, {type});
    }

    DESCRIBE(PanelOffersOpener, (Component), (OpenBleckmarket, OpenCrystal))
};

// A card of which one is chosen; the first one to begin with.
class UIItemSlotSelectable : public UIItemSlot {
public:
    static inline Ref<UIItemSlotSelectable> Selected;
    static inline HandlerList<> onSelected;

    void OnClickSelect() {
        Selected = this;
        for (const Ref<UIItemSlotSelectable>& one : Scenes::FindAll<UIItemSlotSelectable>()) one->Select();
        onSelected();
    }

private:
    int index = 0;
    Ref<Widget> _myWidget;
    Ref<SceneObject> _selector;

    void OnCreated() override {
        if (!Selected) Selected = this;
        Select();
    }
    void Select() {
        _myWidget->SetAlpha(Selected == this ? 1 : 0.4f);
        _selector->SetActive(Selected == this);
    }

    DESCRIBE(UIItemSlotSelectable, (UIItemSlot), (OnClickSelect), (index, _myWidget, _selector))
};
