#pragma once
#include "Currency.h"

// What something costs, or by how much a balance has changed.
struct Price {
    int Value = 0;             // what is charged
    int ValueWithoutSale = 0;  // more than that while there is a sale
    Currency::Pointer Currency = ::Currency::Free;

    static const Price& INVALID();  // stands for "no price"
    bool IsOnSale() const { return Value < ValueWithoutSale; }

    static Price GetPrice(int count, const ::Currency::Pointer& currency, float saleCoeff = 1);
    static Price GetPrice(const std::string& itemKey);
    // Of the step from this level to the next; INVALID when there is none.
    static Price GetUpgradePrice(const std::string& itemName, int level);
    static Price InvertPrice(const Price& price) { return GetPrice(-price.Value, price.Currency); }
};
