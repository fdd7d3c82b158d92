/*
 * Polls the balance each frame and rewrites the label only when it differs from the number last
 * shown.
 */
#include "BalanceLabel.h"

#include "Engine/Text/Text.h"

void BalanceLabel::OnFrame() {
    const int balance = Currency::Get(currency)->GetUserBalance();
    if (balance == _shown) return;
    _shown = balance;
    _label->SetText(Text::Grouped(balance));
}
