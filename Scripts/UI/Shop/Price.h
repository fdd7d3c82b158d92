#pragma once
#include "Currency.h"

// What something costs, or by how much a balance has changed.
struct Price {
    int Value = 0;  // what is charged
    int ValueWithoutSale = 0;
    Currency::Pointer Currency = ::Currency::Free;

    static Price GetPrice(int count, const ::Currency::Pointer& currency, float saleCoeff = 1) { return {int(float(count) * saleCoeff), count, currency}; }
    static Price InvertPrice(const Price& price) { return {-price.Value, -price.ValueWithoutSale, price.Currency}; }
};
