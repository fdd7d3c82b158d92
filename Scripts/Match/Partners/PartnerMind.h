#pragma once
#include "Arsenal.h"
#include "Bricklayer.h"
#include "Footwork.h"
#include "Marksman.h"
#include "Scavenger.h"
#include "Senses.h"
#include "Skydiver.h"
#include "StormWatch.h"
#include "Wanted.h"

// Plays this machine's character in a battle royale as a person would, with nothing but the controls, and with what he sees and hears. He
// strolls until the carrier comes, lands where weapons lie, takes and crafts what helps him, keeps ahead of the storm, and fights or runs.
// What he is like stands in the table of partners.
class PartnerMind : public Component {
public:
    float courage = 0.6f;    // share of the fights that he takes, and of his health that he risks
    float curiosity = 0.5f;  // share of his quiet moments in which he breaks things to craft

    float building = 0.5f;  // share of the hits behind which he puts a wall
    // Seconds without meeting anybody until he looks for somebody. 0, as of who stands for the player when matches are measured: he seeks nobody,
    // whatever he hears, and comes down where nobody else does.
    float patience = 180;

    void Become(const std::string& character);  // a row of the table
    bool IsBusy() const;                        // with somebody, or with his hands: then he may stay where he is
    const Ref<TargetableObject>& Foe() const { return _senses->Foe(); }

private:
    enum class Plan { None, Fight, Hide };

    Ref<PlayerManager_2> _me;
    std::unique_ptr<Senses> _senses;
    std::unique_ptr<Footwork> _feet;
    std::unique_ptr<Marksman> _hands;
    std::unique_ptr<Skydiver> _dive;
    std::unique_ptr<Wanted> _wanted;
    Arsenal _arsenal;
    Scavenger _finds;
    Bricklayer _bricks;
    StormWatch _storm;

    Vector3 _home;                     // where he began
    Vector3 _goal;                     // where he goes
    double _rests = 0;                 // until then he stays there
    double _looksAround = 0;           // then he looks elsewhere
    Vector3 _view;                     // there
    double _glances = 0;               // aside as he walks, from then on for a moment,
    float _aside = 0;                  // by so many degrees
    int _errand = Scavenger::Nothing;  // the thing that he goes for
    double _thinksAgain = 0;           // about it
    double _givesUp = 0;               // if he doesn't have it by then
    int _hurdle = Scavenger::Nothing;  // the thing that keeps him from going on,
    double _clears = 0;                // and until when he breaks it
    bool _searches = false;            // his goal is a place where somebody may be whom he looks for
    double _searchesAgain = 0;         // at another place, not before that
    bool _heeds = false;               // has made up his mind about a sound,
    bool _follows = false;             // and his goal is where it came from
    bool _chases = false;              // has lost sight of whom he fought
    double _seeksRefuge = 0;           // again, not before that
    double _throws = 0;                // the grenade in his hand

    double _reaction = 0.4;
    double _met = 0;          // somebody, last
    Plan _plan = Plan::None;  // about his foe
    Ref<TargetableObject> _planned;
    double _hides = 0;   // elsewhere, not before that
    double _builds = 0;  // again, not before that

    void OnCreated() override;
    void OnFrame() override;

    void Stroll();
    void Roam();
    void LookAround();
    void GoOn(const Vector3& place);
    void Arrive();
    void ChooseGoal();
    bool ChooseErrand();
    void RunErrand();
    bool Search();
    bool Follow();
    void Break(const Scavenger::Thing& thing);
    bool ClearWay();
    std::optional<Vector3> WhereOthersAre() const;
    void FleeStorm(bool looksAhead);
    void Meet(const TargetableObject& foe);
    void Fight(const TargetableObject& foe);
    void Hide(const TargetableObject& foe);
    bool ThrowAfter();
    void FeelHit();
    bool BuildWall(const Vector3& foe);
    bool Climb();

    DESCRIBE(PartnerMind, (Component), (courage, curiosity, building, patience, Become, IsBusy))
};
