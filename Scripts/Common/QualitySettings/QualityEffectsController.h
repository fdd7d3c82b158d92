#pragma once
#include "Engine/Describe/Describe.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Time/RunState.h"

enum class QualityLevel { Low, Medium, Hight, VeryHight };
DESCRIBE_ENUM(QualityLevel, (Low, Medium, Hight, VeryHight))

// How much the machine is asked to draw: shadows and the pieces of effects follow at once, and so does
// what has a SetupSceneObjectQualityEffects; other things look at the level when they appear.
class QualityEffectsController {
public:
    static inline QualityLevel currentQualityLevel = QualityLevel::Hight;
    BEGINS_ANEW(currentQualityLevel)
    static inline HandlerList<> onLevel;  // there is a new one

    static void SetLevel(QualityLevel level);
};
