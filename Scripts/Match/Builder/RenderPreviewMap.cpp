#include "RenderPreviewMap.h"

#include "BuildElementsController.h"
#include "Engine/Maths/Bounds.h"

// All that was built, as large as it can be seen.
static Bounds Built() {
    constexpr float least = 6;  // meters around the middle
    Bounds built = Bounds::Around({}, Vector3::One * least * 2);
    bool isFirst = true;
    for (const Ref<BuildElement>& element : BuildElementsController::instance->parentElements->GetAllBelow<BuildElement>()) {
        if (std::exchange(isFirst, false)) built = Bounds::Around(element->Object()->Position(), Vector3::One * least * 2);
        built.Include(element->Object()->Position());
    }
    return built;
}

Texture RenderPreviewMap::RenderTexturePreview() const {
    constexpr int width = 154, height = 256;
    const Bounds built = Built();
    const float across = 2 * std::atan(std::tan(_preview->FieldOfView() / 2 / Degrees) * width / height);
    _preview->Object()->SetPosition(built.Middle() - _preview->Object()->Forward() * (built.Size().Length() / 2 / std::sin(across / 2)));
    return _preview->Render(width, height);
}
