/*
 * Brings a level into range, hands its row of amounts to shadows and effects, and then tells the
 * handlers.
 */
#include "QualityEffectsController.h"

#include "Engine/Drawing/Surroundings.h"
#include "Engine/Effects/Effects.h"

void QualityEffectsController::SetLevel(QualityLevel level) {
    static constexpr struct {
        int shadowTexels;
        float effects;
    } amounts[] = {{0, 0.4f}, {1024, 0.7f}, {2048, 1}, {4096, 1}};
    currentQualityLevel = QualityLevel(Clamp(int(level), 0, 3));  // it may come from a damaged file
    Surroundings::SetShadowTexels(amounts[int(currentQualityLevel)].shadowTexels);
    Effects::share = amounts[int(currentQualityLevel)].effects;
    // It comes last, since handlers read currentQualityLevel and have to find the new one there.
    onLevel();
}
