#pragma once
#include <string>
#include <vector>

// Looks at what is on the screen for texts that are cut, stick out of their frame or lie over each other, and for
// widgets beyond the screen. What can be scrolled into sight is no fault.
class PanelFaults {
public:
    // A sentence for each: the widget, its text, and by how many units it is wrong.
    static std::vector<std::string> Find();
};
