/*
 * Writes four shared numbers to one label each frame, and log lines to another through the
 * instance created last.
 */
#include "InfoHP.h"

#include <cmath>

#include "Engine/Text/Text.h"

void InfoHP::OnCreated() {
    Instance = this;
    labelLogger->SetText("");
}
void InfoHP::OnFrame() {
    const auto whole = [](float value) { return std::nearbyint(value); };
    label->SetText(Text::Format("HP: {0}/{1}\nAP: {2}/{3}", whole(hp), whole(hpMax), whole(ap), whole(apMax)));
}
void InfoHP::AddLog(const std::string& log) {
    constexpr size_t shown = 6;
    if (!Instance) return;
    logs.push_back(log);
    std::string text;
    // With 8 lines kept it starts at 8 - 6 = 2, with 3 at 0.
    for (size_t i = logs.size() - std::min(logs.size(), shown); i < logs.size(); i++) text += "\n" + logs[i];
    Instance->labelLogger->SetText(text);
}
