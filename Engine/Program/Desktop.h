#pragma once

// What the desktop around the window can do.
class Desktop {
public:
    // Whether it lets a window fill the screen when it is asked to. Where
    // windows have no manager nobody answers, and they place themselves.
    static bool FillsScreens();
    // What the display refuses is logged. Else any refusal would end
    // the program, also that of an answer to somebody who is gone.
    static void BearRefusals();
};
