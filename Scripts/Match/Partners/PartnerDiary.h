#pragma once
#include <chrono>

#include "Engine/Engine.h"

// What became of a partner in a match. Times are seconds since the carrier took off; below 0: never.
struct PartnerStory {
    std::string character, cause;  // what he died of: a weapon, "Storm", "Water"; empty for the winner
    int place = 0, kills = 0;
    float landed = -1, armed = -1;
    float fought = -1, hurt = -1;  // he has hurt somebody, or somebody him
    float ended = -1;
    int foes = 0;                             // so many have hurt him
    float away = -1;                          // the last of them: meters
    float unseen = -1;                        // and seconds since he had seen him; below 0: never
    float walked = 0;                         // meters
    float idle = 0;                           // seconds that he stayed within 3 m without a reason
    float longestIdle = 0;                    // the same, at one place
    std::vector<std::string> found, crafted;  // keys of weapons and armor, in their order
    std::vector<int> resources;               // that he had left
    int broken = 0, built = 0;
    int circle = -1;  // the storm's last one that he saw
    float took = 0;   // seconds of real time, from the landing to the end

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
