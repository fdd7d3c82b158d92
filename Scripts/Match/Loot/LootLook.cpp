#include "LootLook.h"

#include "Engine/Data/GameData.h"
#include "Engine/Interface/Style.h"
#include "Engine/Models/Surfaces.h"

static Color LightOf(const std::string& item, int rank) {
    if (rank) return Style::ColorOf("rank " + std::to_string(rank));
    const std::string& shine = GameData::Text(item, "shine");
    return shine.empty() ? Color::White : Style::ColorOf(shine);
}

// Small things are shown larger: one wants to know from 10 m what lies there.
void LootLook::Show(const std::string& item, TYPEOBJECT type) {
    constexpr float wanted = 0.65f, most = 1.7f;  // meters of the longest side; times its own size
    const int rank = GameData::Whole(item, "Rank");
    _light = LightOf(item, rank);
    _shine->SetEffect(type == TYPEOBJECT::RESOURCE_PICKUPS ? "pickup-shine" : "loot-" + std::to_string(rank));
    if (!rank) _shine->tint = _light;

    _model->SetPath(Loot::ModelOf(item, type));
    if (!_model->Data()) return;
    const Bounds space = Surfaces::SpaceOf(*_model->Data());
    const Vector3 size = space.Size();
    const float scale = Clamp(wanted / std::max({size.x, size.y, size.z}), 1.f, most);
    _model->Object()->SetLocalScale(Vector3::One * scale);
    _model->Object()->SetLocalPosition(_model->Object()->LocalRotation() * space.Middle() * -scale);
}

void LootLook::OnFrame() {
    constexpr float turn = 80, swing = 0.05f;  // degrees a second; meters
    // Each a little later than the next.
    const float time = float(std::fmod(Time::Now() + Object()->Position().x, 360));
    _floating->SetLocalPosition(Vector3::Up * swing * std::sin(time * 2));
    _floating->SetLocalEulerAngles({0, time * turn, 0});
}
