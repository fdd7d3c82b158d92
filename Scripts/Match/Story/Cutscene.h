#pragma once
#include "Engine/Engine.h"

// A scene that one only looks at: the view glides from mark to mark, and the player is seen in it himself, in what he
// wears. One press ends it, and so does the next one. Its actions come in any case, so all is the same behind it.
class Cutscene : public Component {
public:
    static inline HandlerList<bool> onShown;
    static bool IsShown() { return bool(_shown); }

    Routine Play();
    void Skip() { _skipped = true; }

private:
    struct Shot {
        Ref<SceneObject> from, to;  // where one looks from
        float seconds = 3;
        std::string says;     // key of a text
        std::string gesture;  // key of one that the player makes
        ActionList begins;    // what happens in it

        DESCRIBE(Shot, (), (from, to, seconds, says, gesture, begins))
    };
    static inline Ref<Cutscene> _shown;

    std::vector<Shot> shots;
    Ref<SceneObject> hero;  // where the player stands from then on; none: where he is
    bool closes = false;    // behind it nothing is seen any more
    Ref<SceneObject> _view;
    bool _skipped = false;

    void OnDestroyed() override;
    void Show(bool shown);
    void Lead(const Shot& shot, float share) const;

    DESCRIBE(Cutscene, (Component), (Skip), (shots, hero, closes))
};
