#pragma once
#include "Engine/Engine.h"

// The squad in which the player was when his game ended, so that one that was killed finds it again. The others notice
// soon that he is back, and count on him as long as they keep his place. Later nobody can lead him into an old squad.
class LastSquad : public Component {
public:
    static void Remember(const std::string& members, const std::string& leader);
    static const std::string& Members() { return _members; }  // as they were told; empty when there is none any more
    static const std::string& Leader() { return _leader; }

private:
    static inline std::string _members, _leader;
    BEGINS_ANEW(_members, _leader)

    void OnCreated() override { Start(Forget()); }
    static Routine Forget();

    DESCRIBE(LastSquad, (Component), ())
};
