#pragma once
#include "Engine/Drawing/Model.h"
#include "Engine/Engine.h"

// A charm on a weapon. It hangs on a string and swings with what
// the hand does; whoever aims through a scope doesn't see it.
class GunSetTemplate : public Component {
public:
    void Show(const std::string& gunSet);  // its key in the tables

private:
    bool _disableOnAim = true;
    Ref<Model> _charm;
    float _size = 0.11f, _string = 0.03f;  // meters
    Vector3 _weight, _before;              // where its weight is, and was a frame ago

    void OnCreated() override;
    void OnActivated() override;
    void OnAfterUpdates() override;
    void Hide(bool aims);

    DESCRIBE(GunSetTemplate, (Component), (), (_disableOnAim, _charm, _size, _string))
};
