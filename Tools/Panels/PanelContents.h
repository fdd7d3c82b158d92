#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "Engine/Describe/Value.h"
#include "Engine/Objects/SceneObject.h"
#include "GameMode.h"
#include "MenuType.h"

// What a panel is shown with. Texts with "@" are in the player's language.
struct PanelContents {
    std::vector<Value> parameters;             // of a menu
    std::map<std::string, std::string> texts;  // by the names of their labels; of a bar its value
    std::set<std::string> shown, hidden;       // what the game switches on and off
    std::string picture;                       // that it would get from the web: a file of the services
    std::function<void()> call;                // opens a menu or a window that code calls in its own way
    std::set<std::string> without;             // components that would begin more than a panel
    std::string scene = "GaragePlayer";        // behind it
    bool needsScene = false;                   // it only works in there, where it has the name of its file
    GameMode mode = GameMode::None;            // of the match
};

// The rows of a file in Samples/, where each part of the game has one. A row begins with the panel's path, with the
// name of its window or page behind it; or with that name alone. What has no row is shown as it opens.
class PanelRows {
public:
    using Map = std::map<std::string, PanelContents>;

    PanelRows(std::initializer_list<Map::value_type> rows) { All().insert(rows); }

    static Map& All();
};

// For rows that call something.
std::function<void()> Click(const char* button);
std::function<void()> OpenMenu(MenuType::Named menu, const std::vector<Value>& parameters = {});
void PutPicture(const SceneObject& panel, const std::string& link);  // where it would show one from the web
std::string LongText();                                              // longer than anybody may write
