#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "FigureWidget.h"
#include "MenuBase.h"
#include "Prize.h"

// Presents something that the player has just been given; whoever opens it gives it. A tap closes it, after a moment in
// which nobody closes it by mistake; what can be worn he can put on here.
// Parameters: the kind, the count, the item, a picture and "stays open" in place of the usual, how many advertisements
// may double the prize, a title in place of the usual one. Nothing stays of a prize that was shown here before.
class PanelGetPrize : public MenuBase {
public:
    static inline bool PanelClick = false;  // from a show to the next wish to close it, also one that is not granted
    BEGINS_ANEW(PanelClick)

    void Close() override;
    void OnADSButtonClick();
    void Wear();

private:
    Ref<Label> labelItem, _kind;
    Ref<TextureWidget> textureItem;
    Ref<FigureWidget> skinDummy;  // wears skins and makes gestures, in place of a picture
    Ref<SceneObject> particleSystem, adsButton, _scalingObject;
    Ref<SceneObject> _buttons, _wear;
    Ref<SceneObject> _coins;  // that fall where coins were won
    const Sound* _showSound = nullptr;

    Prize _prize;
    std::string _forceText;
    bool _dontCloseOnTap = false, _asksForAdvertisement = false;
    double _since = 0;  // when this prize came
    int _showAdsButtonTimes = 0;
    int _shows = 0;  // prizes so far
    Routine _growing, _gesture, _closing;

    void OnActivated() override { _scalingObject->SetLocalScale(Vector3::One); }  // hidden as it grew
    void OnShow() override;
    void OnFrame() override;
    void ReadParameters();
    void ShowPicture();
    bool ShowFigure();
    Routine MakeGesture(std::string state);
    std::string Title() const;
    bool MayBeDoubled() const;
    bool MayBeWorn() const;
    void ShowDoubled();
    Routine GrowIn();
    Routine CloseByItself();

    DESCRIBE(PanelGetPrize, (MenuBase), (OnADSButtonClick, Wear),
        (labelItem, _kind, textureItem, skinDummy, particleSystem, _coins, adsButton, _buttons, _wear, _scalingObject,
            _showSound))
};
