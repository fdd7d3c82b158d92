#pragma once
#include <map>

#include "Engine/Data/GameData.h"
#include "Perk.h"
#include "Singleton.h"

// All perks of weapons, or all of armor, made when the first of them is asked for.
template <class Family>
class PerkList : public Singleton<PerkList<Family>> {
public:
    static Family& Get(Perk::Type type) {
        const auto& made = PerkList::Instance()._made;
        const auto found = made.find(type);
        return found == made.end() ? *made.at(Perk::Type::None) : *found->second;
    }
    // What a weapon or a set has by its table. One that does nothing, when it has none of this family.
    static Family& Of(const std::string& item) { return Get(Perk::Type(GameData::Whole(item, "Perk"))); }

    template <class... Kinds>
    static std::vector<std::unique_ptr<Family>> Make() {
        std::vector<std::unique_ptr<Family>> made;
        (made.push_back(std::make_unique<Kinds>()), ...);
        return made;
    }
    static void ForEach(const std::function<void(Family&)>& action) {
        for (const auto& [type, perk] : PerkList::Instance()._made) action(*perk);
    }

private:
    friend class Singleton<PerkList>;
    PerkList() {
        for (std::unique_ptr<Family>& perk : Family::MakeAll()) _made[perk->type] = std::move(perk);
    }
    std::map<Perk::Type, std::unique_ptr<Family>> _made;
};
