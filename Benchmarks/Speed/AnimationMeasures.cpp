/*
 * Measures the work of one frame with 16 animated figures, which are made before the timing starts
 * and destroyed after it.
 */
#include "Engine/Engine.h"
#include "Engine/Time/Frame.h"
#include "Measure.h"

// Suits that walk, aim and lean, as in a battle.
static Measure::Result MeasureFigures() {
    std::vector<Ref<SceneObject>> figures;
    for (int i = 0; i < 16; i++) {
        figures.push_back(Copy("Models/drifter"));
        const Ref<Animator> animator = figures.back()->Add<Animator>();
        animator->SetMachine("suit");
        animator->Choose("weapon", "rifle");
        animator->Set("pitch", float(i));
    }
    const auto result = Measure::Work(0.21, [&] {
        // At 60 frames a second this moves them 3 units a second forwards and 0, 1 or 2 sideways.
        for (size_t i = 0; i < figures.size(); i++)
            figures[i]->SetPosition(figures[i]->Position() + Vector3(float(i % 3), 0, 3) / 60);
        Frame::Run(1 / 60.0);
    });
    for (const auto& figure : figures) figure->DestroyNow();
    return result;
}
static const Measure figures("a frame of 16 animated figures", &MeasureFigures);
