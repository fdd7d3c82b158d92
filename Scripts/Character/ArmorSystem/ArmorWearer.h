#pragma once
#include "ArmorSet.h"
#include "Engine/Engine.h"

// Shows armor on a figure: each piece is a model whose parts go with the
// figure's joints. What of the suit would stick out of it is hidden.
class ArmorWearer : public Component {
public:
    void WearArmor(const ArmorSet& set);  // in place of what it wore
    void ClearArmor() { WearArmor({}); }

private:
    std::array<Ref<::Model>, ArmorSet::Slots.size()> _pieces;

    DESCRIBE(ArmorWearer, (Component), (ClearArmor))
};
