/*
 * Changes the player's name from the options. OnChangeNameClick cleans and tests what was typed,
 * and Ask has him confirm it; then a free change goes straight to Take, while a paid one goes to
 * Buy, which looks up a host first and hands Take to the shop. The price follows from
 * UserData::NameChanged, which Take raises.
 */
#include "NicknameChange.h"

#include "BadWordsHandler.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Text/Text.h"
#include "Extenders.h"
#include "HostLookup.h"
#include "Messages.h"
#include "ModeController.h"
#include "QBRgarageManager.h"
#include "QuestionPanel.h"
#include "ServerCopy.h"
#include "ShopPurchaseManager.h"
#include "UserData.h"

int NicknameChange::GetCurrentNamePrice() {
    std::vector<int> prices;
    const std::string list = ConfigurationValues::GetConfigurationStringByPlatform("ChangeNamePrices");
    // Prices that can't be read or are empty give way to these, so the list has at least one entry
    // and size() - 1 can't wrap around.
    if (!Json::Read(list, prices) || prices.empty()) prices = {0, 10, 50, 100, 300};
    // The last price holds for all further changes: with the list above, 0 changes give 0, 2 give
    // 50, and 4 or more give 300.
    return prices[std::min<size_t>(UserData::NameChanged, prices.size() - 1)];
}

void NicknameChange::OnActivated() {
    Localization::onChanged.Add({this, &NicknameChange::ShowPrice});
    Show();
    // The count of changes may arrive with the profile, so the price is written again then. The
    // panel may be gone by that time, hence the test of self.
    UserData::Profile.WhenLoaded([self = Ref(this)] {
        if (self) self->ShowPrice();
    });
}

void NicknameChange::Show() {
    const bool isClosed = ModeController::IsInBattle || QBRgarageManager::IsAskingForName();
    nameField->SetValue(UserData::Name);
    nameField->SetEnabled(!isClosed);
    _button->SetState(isClosed ? ButtonState::Disabled : ButtonState::Normal);
    ShowPrice();
}
void NicknameChange::ShowPrice() {
    const int price = GetCurrentNamePrice();
    if (price) _changeNameText->SetText(Localization::Text("options.rename", price));
    else _changeNameText->SetText(Localization::Text("options.rename.free"));
    _iconCurrencyChangeName->SetActive(price != 0);
}

void NicknameChange::Refuse(const std::string& reason) {
    Messages::Show(Localization::Text(reason), 3);
    nameField->SetValue(UserData::Name);
    nameField->SetFocus(true);
}

// What is tested and paid for is the name that others will see.
void NicknameChange::OnChangeNameClick() {
    // Trimming comes last, so that blanks which the cleaning lays bare at the ends go too.
    const std::string name = Text::Trim(StringExtender::CleanBBCode(nameField->Value()));
    if (name.empty()) return Refuse("options.name.none");
    if (name == UserData::Name) return Refuse("1172");
    if (BadWordsHandler::CheckForBadWords(name)) return Refuse("1049");
    // Asked before the question is put, so that he doesn't confirm a change that can't be written
    // yet.
    if (!UserData::Profile.MayWrite()) return Refuse("shop.loading");
    Ask(name);
}
void NicknameChange::Ask(const std::string& name) {
    const int price = GetCurrentNamePrice();
    // The price is fixed here, so Buy works with the one that held when the question was put. Text
    // 1170 stands above the question only for a free change. Both branches are cast to void
    // because a conditional needs one common type.
    QuestionPanel::Show({.text = (price ? "" : Localization::Text("1170") + "\n") + Localization::Text("1171"),
        .onYes = {this, [this, name, price] { price ? void(Start(Buy(name, price))) : void(Take(name)); }}});
}

// Nothing is paid until the outside has been reached. If the options are closed meanwhile, nothing happens.
Routine NicknameChange::Buy(std::string name, int price) {
    // Disabled during the lookup, so that a second press doesn't start another purchase. The name
    // is a copy because the routine outlives the call that started it.
    _button->SetState(ButtonState::Disabled);
    HostLookup lookup;
    lookup.Begin();
    co_await Until([&lookup] { return lookup.IsOver(); });
    // Given back before the outcome is looked at, so that a refusal leaves the button usable.
    _button->SetState(ButtonState::Normal);
    if (!lookup.Succeeded()) {
        Log::Error("No internet, cannot buy a name: " + HostLookup::Host() + " is not found");
        co_return Refuse("notice.offline.refused");
    }
    const Price gems = Price::GetPrice(price, Currency::Energy);
    ShopPurchaseManager::Buy(gems, CurrencyLogCategory::CHANGE_NAME, "ChangeNickName", [&] { return Take(name); });
}

bool NicknameChange::Take(const std::string& name) {
    Log::Information("OPTIONS: OnChangeNameClick proceed...");
    // Stops at 255: a count that wrapped to 0 would bring back the first price.
    if (UserData::NameChanged < UINT8_MAX) UserData::NameChanged++;
    Log::Information("OPTIONS: nameChanged = " + std::to_string(UserData::NameChanged));
    UserData::Name = name;
    DAL::Legacy::UserAPI::SetName(name);
    // Comes after the count and the name have changed, so the field shows the new name and the
    // label the price of the next change.
    Show();
    return true;
}
