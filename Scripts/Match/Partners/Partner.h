#pragma once
#include "Arsenal.h"
#include "Bricklayer.h"
#include "Footwork.h"
#include "Marksman.h"
#include "Scavenger.h"
#include "Senses.h"
#include "StormWatch.h"
#include "Wanted.h"

// What a partner has to act with, what he is like, and what one of
// his activities leaves to the next. Each of them works with it.
class Partner {
public:
    // The columns of Partners.csv tell more.
    struct Temper {
        float courage = 0.6f;    // share of the fights that he takes, and of his health that he risks
        float curiosity = 0.5f;  // share of his quiet moments in which he breaks things to craft
        float building = 0.5f;   // share of the hits behind which he puts a wall
        // Seconds without meeting anybody until he looks for somebody. 0, as of who stands for the player when matches
        // are measured: he seeks nobody, whatever he hears, and comes down where nobody else does.
        float patience = 180;
        double reaction = 0.4;  // seconds until he acts on what he sees
    };
    enum class Plan { None, Fight, Hide };
    enum class Stage { WarmUp, Carrier, Fall, Island };

    Partner(const Ref<PlayerManager_2>& body, const Temper& temper);

    const Ref<PlayerManager_2> body;
    const Temper& temper;
    Senses senses;
    Footwork feet;
    Marksman hands;
    Arsenal arsenal;
    Bricklayer bricks;
    StormWatch storm;
    Wanted wanted;

    double rests = 0;         // until then he stays where he is
    double met = 0;           // somebody, last
    Plan plan = Plan::None;   // about his foe
    bool hasLostFoe = false;  // has lost sight of whom he fought, and hasn't made up his mind about it
    bool searches = false;    // is on his way to whom he looks for

    Vector3 Place() const { return body->Object()->Position(); }
    bool HasFreeHands() const { return !senses.Foe() && !bricks.IsBuilding() && !arsenal.HoldsGrenade(); }
    bool SeeksOthers() const { return temper.patience > 0 && Arsenal::IsArmed(); }
    static Stage Now();    // of the match, for him
    static bool IsLate();  // few are left in the last circle

    // Each for one frame.
    void GoOn(const Vector3& place);  // and looks about as he walks
    void StandAndLook();
    void Break(const Scavenger::Thing& thing);  // with his tool, as soon as that reaches it
    void MendInPassing();
    // Between the partner and whoever shoots, if he thinks of it in time, to mend himself behind it. Whether he does.
    bool BuildWall(const Vector3& foe);

    // For whoever tunes them: `grep "partner:" Data/partners/*/game.log`
    static void Tell(const std::string& what);

private:
    double _looksAround = 0;  // then he looks elsewhere
    Vector3 _view;            // there
    double _glances = 0;      // aside as he walks, from then on for a moment,
    float _aside = 0;         // by so many degrees
};
