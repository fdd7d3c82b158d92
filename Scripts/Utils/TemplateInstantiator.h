#pragma once
#include "Engine/Engine.h"

// Puts a copy of a template below its object, at its place.
class TemplateInstantiator : public Component {
    std::string TemplatePath = "UI/Menu/KillingSpree";

    void OnCreated() override { Copy(TemplatePath, Object()); }

    DESCRIBE(TemplateInstantiator, (Component), (), (TemplatePath))
};
