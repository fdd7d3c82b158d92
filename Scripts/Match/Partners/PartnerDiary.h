#pragma once
#include <chrono>

#include "Engine/Engine.h"

// What became of a partner in a match. Times are seconds since the carrier took off; below 0: never.
struct PartnerStory {
    std::string character, cause;  // what he died of: a weapon, "Storm", "Water"; empty for the winner
    int place = 0, kills = 0;
    float landed = -1, armed = -1, fought = -1, hurt = -1, ended = -1;  // fought: has hurt somebody; hurt: by somebody
    int foes = 0;                                                       // so many have hurt him
    // The last of them: meters, and seconds since he had seen him; below 0: never
    float away = -1, unseen = -1;
    float walked = 0;  // meters
    // Seconds that he stayed within 3 m without a reason: all, and at one place
    float idle = 0, longestIdle = 0;
    std::vector<std::string> found, crafted;  // keys of weapons and armor, in their order
    std::vector<int> resources;               // that he had left
    int broken = 0, built = 0, circle = -1;   // the storm's last circle that he saw
    // Seconds of real time, from the landing to the end
    float took = 0;

    DESCRIBE(PartnerStory, (),
        (character, cause, place, kills, landed, armed, fought, hurt, ended, foes, away, unseen, walked, idle,
            longestIdle, found, crafted, resources, broken, built, circle, took))
};

// Writes down a partner's match for whoever tunes it: `match.json` in his folder, when he is out or has won.
class PartnerDiary : public Component {
public:
    static constexpr const char* File = "match.json";
    PartnerStory story;

private:
    struct Foe {
        Ref<SceneObject> who;
        double seen = -1;  // last
        bool hasHurt = false;
    };
    std::vector<Foe> _foes;
    Vector3 _where;
    Vector3 _stays;                                // about there,
    double _since = 0;                             // and since when
    std::chrono::steady_clock::time_point _begun;  // when he had landed

    void OnCreated() override;
    void OnFrame() override;
    void Begin();
    Foe& Know(const Ref<SceneObject>& who);
    void FeelHit(const Ref<SceneObject>& attacker);
    void CountFound();
    void CountIdle();
    void End(int place);

    DESCRIBE(PartnerDiary, (Component), ())
};
