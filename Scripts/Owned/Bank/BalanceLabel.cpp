/*
 * Looks at the balance each frame but writes only on a change; the test for an empty text forces
 * the first write when the balance is still unknown.
 */
#include "BalanceLabel.h"

#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "ServerCopy.h"

void BalanceLabel::OnFrame() {
    const Currency::Pointer money = Currency::Get(currency);
    const bool isKnown = !money->Copy() || money->Copy()->MayWrite();
    const std::optional<int> balance = isKnown ? std::optional(money->GetUserBalance()) : std::nullopt;
    if (balance == _shown && !Text().empty()) return;
    _shown = balance;
    SetText(balance ? ::Text::Grouped(*balance) : Localization::Text("balance.loading"));
}
