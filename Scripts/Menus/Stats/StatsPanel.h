/*
 * Fills five fields with the player's numbers on the first run, and again whenever
 * FillPersonalInfo is called from outside.
 */
#pragma once
#include "KeyValueObject.h"

// The player's numbers.
class StatsPanel : public Component {
public:
    void FillPersonalInfo();

private:
    Ref<KeyValueObject> _nameField, _idField, _levelField, _scoreField, _winsField;

    void OnFirstRun() override { FillPersonalInfo(); }

    DESCRIBE(StatsPanel, (Component), (FillPersonalInfo), (_nameField, _idField, _levelField, _scoreField, _winsField))
};
