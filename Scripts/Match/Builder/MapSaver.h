#pragma once
#include "Engine/Engine.h"

// Keeps what is built: as a draft on the disk every few seconds, and at the services when the player saves it.
class MapSaver : public Component, public AppNotices {
public:
    static inline Ref<MapSaver> instance;

    void Save();
    void Leave();  // without saving
    void KeepDraft();

private:
    std::string _saved;  // the map as it was saved, as far as he works on that
    std::string _kept;   // the last draft
    double _keptAt = 0;

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDeactivated() override { KeepDraft(); }  // his squad's leader begins a match, and he goes with him
    void OnMapLoaded();
    Routine LoadWhenKnown();

    DESCRIBE(MapSaver, (Component), (Save, Leave))
};
