#pragma once
#include "ArmorSetOffer.h"
#include "ShopDetails.h"

// From a piece of armor it leads to its whole set: the player wears it
// on the stage, and the pane says what it gives and sells the rest.
class PreviewCharacterPanel : public Component {
public:
    void OnSwitch();  // to the set, and back to the piece
    void OnButtonPay();

private:
    Ref<ShopStage> _stage;
    Ref<ShopDetails> _details;  // what is told of a single thing; the pane stands in its place
    Ref<Button> _switch, _pay;
    Ref<SceneObject> _pane, _pieces, _piece;  // _piece: what those are copies of
    Ref<Label> _title, _ability, _payText;
    Ref<Sprite> _icon;
    Ref<PriceLabel> _price;
    const Sound* _bought = nullptr;
    std::optional<ShopItem> _from;

    void OnCreated() override;
    void Leave();
    void Open(bool open);
    void ShowSet();
    void ShowPrice();

    DESCRIBE(PreviewCharacterPanel, (Component), (OnSwitch, OnButtonPay),
        (_stage, _details, _switch, _pay, _pane, _pieces, _piece, _title, _ability, _payText, _icon, _price, _bought))
};
