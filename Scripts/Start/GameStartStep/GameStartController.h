#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "GameStep.h"

// Starts the game: prepares the program, then takes one step after the other. The last one opens the garage.
// A step that fails for good ends the start there; it shows by itself what the player needs to know.
class GameStartController : public Component {
public:
    void BeginAnew();  // as a new player, when it is lost who he was

private:
    Ref<SceneObject> _loadingLabelGO;  // there is no internet
    Ref<SceneObject> _blockVersionGO;  // the game can't start
    Ref<SceneObject> _tooOldGO;        // nor will it, before it is updated
    Ref<SceneObject> _slowGO;          // the server keeps us waiting
    Ref<SceneObject> _lostGO;          // nobody knows who plays
    Ref<SceneObject> _noRoomGO;        // on the disk
    Ref<SceneObject> _serverFullGO;    // there is none on the server's, or its accounts are damaged
    Ref<Label> _labelVersion, _labelNotice, _labelPlayerId;

    std::vector<std::unique_ptr<GameStep>> _steps;
    int _currentStepIndex = 0;
    double _stepBegan = 0;
    bool _isFailureTold = false;

    void OnCreated() override;
    void OnFrame() override;
    void PrepareBackend();
    void FillLabels();
    void BuildSteps();
    void ShowPlayerId();
    void TellWhenSlow();

    DESCRIBE(GameStartController, (Component), (BeginAnew),
        (_loadingLabelGO, _blockVersionGO, _tooOldGO, _slowGO, _lostGO, _noRoomGO, _serverFullGO, _labelVersion,
            _labelNotice, _labelPlayerId))
};
