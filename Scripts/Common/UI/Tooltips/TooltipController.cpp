#include "TooltipController.h"

#include "Engine/Interface/Interface.h"
#include "ObjectLoader.h"
#include "TooltipPanel.h"

// What the panels of the scene stand on; some scenes have no root of their own for them.
static Ref<SceneObject> FindUiRoot() {
    if (const Ref<InterfaceRoot> root = Scenes::FindFirst<InterfaceRoot>()) return root->Object();
    const Ref<Panel> panel = Scenes::FindFirst<Panel>();
    return panel ? panel->Object()->Root() : nullptr;
}

void TooltipController::CreateTooltip(const std::string& text, const Vector3& pos) {
    const Ref<SceneObject> root = FindUiRoot();
    if (!root) return;
    const Ref<SceneObject> tooltip = Copy(ObjectLoader::Load<Template>("UI/PanelTooltip"), At(root));
    if (!tooltip) return;
    tooltip->SetLocalPosition(pos);
    tooltip->SetActive(true);
    tooltip->Get<TooltipPanel>()->SetText(text);
}
