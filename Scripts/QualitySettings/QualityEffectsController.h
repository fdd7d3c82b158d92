#pragma once
#include "Engine/Describe/Describe.h"
#include "Engine/Time/RunState.h"

enum class QualityLevel { Low, Medium, Hight, VeryHight };
DESCRIBE_ENUM(QualityLevel, (Low, Medium, Hight, VeryHight))

// How much the machine is asked to draw.
class QualityEffectsController {
public:
    static inline QualityLevel currentQualityLevel = QualityLevel::Medium;
    BEGINS_ANEW(currentQualityLevel)
};
