#pragma once
#include "Engine/Engine.h"
#include "Engine/Input/Input.h"

// Puts a copy of a template below its object, at its place. On a phone it may be another one.
class TemplateInstantiator : public Component {
    std::string TemplatePath = "UI/Menu/KillingSpree", PhonePath;

    void OnCreated() override { Copy(Input::IsPhoneLike() && !PhonePath.empty() ? PhonePath : TemplatePath, Object()); }

    DESCRIBE(TemplateInstantiator, (Component), (), (TemplatePath, PhonePath))
};
