#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Time/RunState.h"

// For developers: health and armor as numbers, and the last lines of a log of their own.
class InfoHP : public Component {
public:
    static inline float hp = 0, hpMax = 0, ap = 0, apMax = 0;
    static void AddLog(const std::string& log);  // forgotten when no such label is there

private:
    Ref<Label> label, labelLogger;
    static inline Ref<InfoHP> Instance;
    static inline std::vector<std::string> logs;
    BEGINS_ANEW(hp, hpMax, ap, apMax, logs)

    void OnCreated() override;
    void OnFrame() override;

    DESCRIBE(InfoHP, (Component), (AddLog), (label, labelLogger))
};
