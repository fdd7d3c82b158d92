#pragma once
#include <string>
#include <vector>

// A panel as a player sees it, with its contents from Samples/: for ./panels, and for the test of all texts.
// A window that is hidden in its panel until something happens is one of its own.
struct PanelSample {
    std::string path;    // "UI/Menu/Panel_Bank"
    std::string window;  // none: the panel as it opens

    // In all panels of the game, also in those that have no row in Samples/.
    static std::vector<PanelSample> All();

    std::string Name() const { return window.empty() ? path : path + " " + window; }
    std::string Scene() const;  // behind it
    // In place of all that is there; answers when nothing moves any more, whether there is anything to see.
    bool Show() const;
};
