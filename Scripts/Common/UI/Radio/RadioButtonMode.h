#pragma once
#include "RadioButton.h"

// The choice of a game mode.
class RadioButtonMode : public RadioButton {
public:
    int Mode() const { return _modeID; }

private:
    int _modeID = 0;

    DESCRIBE(RadioButtonMode, (RadioButton), (Mode), (_modeID))
};
