#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "Offer.h"

// The button of the garage that pays for an advertisement. Until the next one it says how long that takes.
class GarageAdsUI : public Offer {
public:
    bool OfferActive() const override;
    void ViewAds();

private:
    Ref<Button> _button;
    Ref<Widget> _prize;
    Ref<Label> _reward, _note;
    Ref<TextureWidget> _picture;

    void OnActivated() override;
    void OnFrame() override;

    DESCRIBE(GarageAdsUI, (Offer), (ViewAds), (_button, _prize, _reward, _note, _picture))
};
