/*
 * A hover starts a half-second wait, after which a copy of the tooltip template opens above the
 * object; each hover notice first ends the earlier wait and copy.
 */
#include "Tooltip.h"

#include "Engine/Content/Templates.h"
#include "Label.h"
#include "Panel.h"

void Tooltip::OnHover(bool hovered) {
    StopAll();
    if (_shown) _shown->Destroy();
    _shown = {};
    if (hovered && IsActive() && !text.empty()) Start(ShowSoon());
}

Routine Tooltip::ShowSoon() {
    co_await RealSeconds(0.5f);
    _shown = Copy("Interface/tooltip", At(Object()));
    const Ref<Label> label = _shown->GetBelow<Label>();
    label->SetText(text);
    _shown->Get<Panel>()->OpenBeside(*Object()->Get<Widget>(), Panel::Side::Above, 100);
}
