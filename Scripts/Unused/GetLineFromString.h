#pragma once
#include <optional>

#include "Engine/Engine.h"
#include "Engine/Text/Text.h"

// Takes one line out of a text, and remembers it for when there is none.
class GetLineFromString : public Component {
public:
    std::string storeString;

    // Lines count from 0 on; -1 is the last one.
    std::string DoGetLineFromString(const std::optional<std::string>& theString, int index) {
        if (!theString) {
            Log::Warning("String not defined");
            return storeString;
        }
        const std::vector<std::string> lines = Text::Split(*theString, '\n');
        if (index == -1) storeString = lines.back();
        else if (index >= 0 && index < int(lines.size())) storeString = lines[size_t(index)];
        return storeString;
    }

private:
    DESCRIBE(GetLineFromString, (Component), (storeString))
};
