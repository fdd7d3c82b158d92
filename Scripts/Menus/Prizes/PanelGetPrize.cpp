/*
 * Fills the panel anew from the menu's parameters at each show: picture or figure, texts and
 * buttons. Routines run beside that: one grows the panel, one repeats a gesture, and one closes
 * the panel once the last doubling is used up. The counter of shows ties the late answer of an
 * advertisement to the prize it was asked for.
 */
#include "PanelGetPrize.h"

#include "AdvertisingViewer.h"
#include "Engine/Data/GameData.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Touches.h"
#include "ExpController.h"
#include "InterfaceSoundController.h"
#include "ItemKind.h"
#include "PlayerLook.h"
#include "PrizeManager.h"
#include "PrizeType.h"

void PanelGetPrize::ReadParameters() {
    const MenuParams& given = Params();
    _prize.type = given.At(0, PrizeType::NONE);
    _prize.count = given.At<int>(1);
    _prize.prizeId = given.At<std::string>(2);
    _prize.forcedTexture = given.At<std::string>(3);
    _dontCloseOnTap = given.At<bool>(4);
    _showAdsButtonTimes = given.At<int>(5);
    _forceText = given.At<std::string>(6);
}

void PanelGetPrize::OnShow() {
    PanelClick = true;
    // An advertisement asked for earlier carries the old number, so its answer no longer changes
    // what is shown.
    _shows++;
    particleSystem->SetActive(false);
    particleSystem->SetActive(true);
    InterfaceSoundController::PlaySound(_showSound);
    _closing.Stop();  // that was for the prize before
    _growing.Stop();
    _growing = Start(GrowIn());
    // Has to come before the lines below, which all work from the prize and the settings read
    // here.
    ReadParameters();
    ShowPicture();
    _coins->SetActive(_prize.type == PrizeType::GOLD);
    labelItem->SetText(_forceText.empty() ? Title() : _forceText);
    _kind->SetText(_forceText.empty() ? _prize.GetKind() : "");
    adsButton->SetActive(MayBeDoubled());
    _wear->SetActive(MayBeWorn());
    _since = Time::Real();
}

std::string PanelGetPrize::Title() const { return _prize.GetName(); }

bool PanelGetPrize::MayBeDoubled() const {
    using enum PrizeType;
    constexpr PrizeType countable[] = {GOLD, GEM, KEY, GRENADE, HEALTH};
    return _showAdsButtonTimes > 0 && std::ranges::count(countable, _prize.type);
}

bool PanelGetPrize::MayBeWorn() const {
    // A kind that lacks wear or isOwned gets no button. One that has both must have isWorn too,
    // which is called unchecked.
    const ItemKind& kind = ItemKind::Of(_prize.type);
    return kind.wear && kind.isOwned && kind.isOwned(_prize.prizeId) && !kind.isWorn(_prize.prizeId);
}
// Calls wear unchecked, so it relies on the button being shown only where MayBeWorn agrees.
void PanelGetPrize::Wear() {
    ItemKind::Of(_prize.type).wear(_prize.prizeId);
    Close();
}

// False for what a figure has no use for.
bool PanelGetPrize::ShowFigure() {
    using enum PrizeType;
    skinDummy->Object()->SetActive(false);
    // The gesture of an earlier prize would otherwise go on and drive the same figure.
    _gesture.Stop();
    // For a shard, the kind of the item behind its id decides, so a shard of a skin puts that skin
    // on the figure.
    const PrizeType kind = _prize.type == SHARD ? PrizeManager::GetItemType(_prize.prizeId) : _prize.type;
    const bool isGesture = kind == EMOTION;
    if (!isGesture && kind != SKIN && kind != CUSTOM_SKIN) return false;
    skinDummy->Object()->SetActive(true);
    if (!isGesture) PlayerLook().With(kind, _prize.prizeId).PutOn(skinDummy->Figure());
    if (isGesture) _gesture = Start(MakeGesture(GameData::Text(_prize.prizeId, "clip")));
    return true;
}
// Plays the gesture, waits until the layer "Emotions" is back at "None", and begins again after
// 0.7 seconds. It has no end of its own: ShowFigure stops it through _gesture.
Routine PanelGetPrize::MakeGesture(std::string state) {
    while (true) {
        co_await RealSeconds(0.7f);
        const Ref<Animator> animator = skinDummy->Figure()->Get<Animator>();
        animator->Play(state);
        co_await Until([=] { return animator->State(animator->LayerOf("Emotions")) == "None"; });
    }
}

// The widget keeps its width, the picture its proportions.
void PanelGetPrize::ShowPicture() {
    const bool hasFigure = ShowFigure();
    // A figure takes the place of the picture, but a shard shows its picture beside the figure.
    const Texture picture = hasFigure && _prize.type != PrizeType::SHARD ? Texture() : _prize.GetTexture();
    textureItem->Object()->SetActive(bool(picture));
    if (!picture) return;
    textureItem->SetTexture(picture);
    // A picture of 400 by 300 in a widget 200 wide gets a height of 200 * 300 / 400 = 150.
    textureItem->SetHeight(Length::Fixed(float(textureItem->Width() * picture.Height() / picture.Width())));
}

Routine PanelGetPrize::GrowIn() {
    // Takes 1 / 3.5, about 0.29 seconds. The loop ends without setting the full size, so the line
    // after it does.
    for (float size = 0; size < 1; size += Time::RealDelta() * 3.5f) {
        _scalingObject->SetLocalScale(Vector3::One * size);
        co_await NextFrame();
    }
    _scalingObject->SetLocalScale(Vector3::One);
}
Routine PanelGetPrize::CloseByItself() {
    co_await RealSeconds(6);
    Close();
}

// A press on a button is meant for that. Escape comes from the stack of menus.
void PanelGetPrize::OnFrame() {
    if (_dontCloseOnTap) return;
    for (const Touch& touch : Input::Pointers()) {
        // Only a new press counts; a finger that was already down when the panel came doesn't
        // close it.
        if (touch.phase != TouchPhase::Began) continue;
        const Ref<SceneObject> touched = Touches::At(touch.position);
        // Only what lies directly under _buttons is spared. A press on nothing closes the panel as
        // well.
        if (!touched || touched->Parent() != _buttons) return Close();
    }
}

void PanelGetPrize::Close() {
    constexpr double moment = 0.5;
    PanelClick = false;
    // For a prize shown at 10.0 a wish at 10.3 is refused and one at 10.5 granted. PanelClick is
    // cleared before this, in both cases.
    if (Time::Real() < _since + moment) return;
    if (ExpController::Instance) ExpController::Instance->RefreshLevel();
    MenuBase::Close();
}

// The prize is given once more, also when its window is gone by then, or shows another one.
void PanelGetPrize::OnADSButtonClick() {
    // Further clicks do nothing until the last function handed to the viewer clears the flag.
    if (std::exchange(_asksForAdvertisement, true)) return;
    // Keeps a copy of the prize as it was at the click, so the reward doesn't depend on what the
    // panel holds later. The panel itself is touched only if it still exists and shows the same
    // prize.
    const auto watched = [panel = Ref(this), shown = _prize, number = _shows] {
        shown.ApplyReward(CurrencyLogCategory::PRIZE_MANAGER);
        if (panel && panel->_shows == number) panel->ShowDoubled();
    };
    AdvertisingViewer::PrepareToShow(
        AdViewCategory::DUBLICATE_REWARD_IN_PRIZE, watched, {this, [this] { _asksForAdvertisement = false; }});
}

void PanelGetPrize::ShowDoubled() {
    // With 10 coins and two advertisements allowed, the first gives 10 more and shows 20, the
    // second gives 20 and shows 40. Then the button goes and the panel closes by itself.
    if (--_showAdsButtonTimes < 1) {
        adsButton->SetActive(false);
        _closing = Start(CloseByItself());
    }
    _prize.count *= 2;
    // A title that was forced at the start gives way to the prize's own name here.
    labelItem->SetText(Title());
}
