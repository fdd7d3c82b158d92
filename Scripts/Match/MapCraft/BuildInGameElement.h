#pragma once
#include "BuildGrid.h"
#include "BuildInGameController.h"
#include "Engine/Drawing/Line.h"

class PlayerManager_2;
class Trigger;

// The block of light where the next block goes. It follows the player's view on the grid;
// while fire is held that was pressed for building, it becomes a block wherever one fits.
class BuildInGameElement : public Component {
public:
    // Built: there is one already. Gesture: his hands have something else to do.
    enum class Obstacle { None, Built, Gesture, InTheWay, TooHigh, TooDear, TooMany };

    BuildInGameElementData element;

    Obstacle WhyNot() const { return _obstacle; }
    bool SetupElement();  // answers whether it could

private:
    Ref<Model> _model;
    Ref<Collider> _form;
    Ref<Line> _edges;
    Obstacle _obstacle = Obstacle::None;
    float _inGameTimer = 0.1f;  // seconds until it may become a block
    bool _hasAnswered = false;  // this pull of fire has built something, or was refused

    BlockForm Form() const;
    void OnCreated() override;
    void OnActivated() override { OnAfterUpdates(); }
    void OnAfterUpdates() override;
    void SetPosition(const PlayerManager_2& player);
    Obstacle CheckCanSetup() const;
    bool IsStoodIn() const;
    bool IsFull() const;
    bool IsSeen() const;
    void Show() const;
    void Build(Trigger& trigger);
    void Refuse();

    DESCRIBE(BuildInGameElement, (Component), (WhyNot, SetupElement), (_model, _form, _edges))
};
DESCRIBE_ENUM(BuildInGameElement::Obstacle, (None, Built, Gesture, InTheWay, TooHigh, TooDear, TooMany))
