#pragma once
#include "Deeds.h"

// The deeds of one kind that have been told since this was made.
template <class Deed>
struct Heard : Referable {
    std::vector<Deed> all;
    Heard() {
        Deeds::Hear<Deed>({this, [this](const Deed& deed) { all.push_back(deed); }});
    }
};
