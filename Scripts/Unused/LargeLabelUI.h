#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Arrangement.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/ScrollView.h"
#include "Engine/Text/Text.h"

// A long text that can be scrolled, with a label for each of its lines.
class LargeLabelUI : public Component {
public:
    std::string text;

private:
    Ref<Table> table;
    Ref<ScrollView> scrollView;
    Ref<Label> label;  // the pattern of a line; it stays switched off

    void OnFirstRun() override {
        for (const std::string& line : ::Text::Split(text, '\n')) {
            const Ref<SceneObject> copy = Copy(label->Object(), table->Object());
            copy->Get<Label>()->SetText(line);
            copy->SetActive(true);
        }
        table->LayOut();
        scrollView->Reset();
    }

    DESCRIBE(LargeLabelUI, (Component), (text), (table, scrollView, label))
};
