#pragma once
#include <set>

#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"

// Whoever leaves a map that another player has built may say how he likes it, with one to five stars.
class MapRating : public Component {
public:
    static bool IsWanted();
    void Vote(int stars);

private:
    static inline std::set<int64_t> _rated;  // maps, in this run
    BEGINS_ANEW(_rated)

    std::vector<Ref<Sprite>> _stars;
    Ref<Label> _question;
    int _votes = 0;  // the last one counts

    void Show(int stars, const char* text) const;
    void OnCreated() override { Object()->SetActive(IsWanted()); }

    DESCRIBE(MapRating, (Component), (Vote), (_stars, _question))
};
