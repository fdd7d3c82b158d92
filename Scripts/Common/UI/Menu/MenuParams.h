#pragma once
#include "Engine/Describe/Describe.h"

// What a menu is opened with. Each kind of menu says which parameter stands where; it reads them with At, in any order.
struct MenuParams {
    std::vector<Value> Parameters;
    std::function<void()> OnShow, OnHide;  // each time it appears or goes

    MenuParams() = default;
    explicit MenuParams(std::vector<Value> parameters) : Parameters(std::move(parameters)) {}
    virtual ~MenuParams() = default;

    bool Has(size_t index) const { return index < Parameters.size() && !Parameters[index].IsNone(); }
    // The default of T, or `missing`, where there is none.
    template <class T>
    T At(size_t index, const T& missing = {}) const {
        return Has(index) ? Parameters[index].As<T>() : missing;
    }
};
