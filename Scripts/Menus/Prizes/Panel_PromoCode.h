#pragma once
#include "MenuBase.h"

// A place to type a code. Nothing takes it yet.
class Panel_PromoCode : public MenuBase {
    DESCRIBE(Panel_PromoCode, (MenuBase), ())
};
