/*
 * Asks in each frame whether the screen is narrow, and writes the attributes only when the answer
 * differs from the last one.
 */
#include "NarrowScreen.h"

#include "InterfaceRoot.h"
#include "PanelAttributes.h"

void NarrowScreen::OnFrame() {
    const bool isNarrow = InterfaceRoot::Above(*Object()).IsNarrow();
    if (isNarrow == _isNarrow) return;
    _isNarrow = isNarrow;
    for (const Change& change : changes)
        if (change.object)
            PanelAttributes::Set(*change.object, change.attribute, isNarrow ? change.narrow : change.wide);
}
