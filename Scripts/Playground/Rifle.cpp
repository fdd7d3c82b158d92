/*
 * Turns the reload key and the held mouse button into reloads and shots. Fire lets a shot through
 * when there are rounds, no reload is running and the pause since the last shot is over. Shoot
 * then spends the round, shows it and casts the ray, and Strike deals with what was hit. Reload
 * starts FillUp, which fills the magazine after a wait.
 */
#include "Rifle.h"

#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "Ground.h"
#include "PropManager.h"

void Rifle::OnFrame() {
    if (Input::WentDown(Key::R)) Reload();
    // While the cursor is free, a click is meant for the panel and doesn't fire.
    if (Cursor::IsLocked() && Input::IsHeld(Key::Mouse0)) Fire();
}

void Rifle::Fire() {
    if (_rounds == 0) return Reload();
    if (!_reload.IsRunning() && Time::IsReached(_ready)) Shoot();
}

void Rifle::Shoot() {
    constexpr float pause = 0.11f, reach = 200;
    _ready = Time::Now() + pause;
    _rounds--;
    for (const Ref<Animator>& animator : {_figure, _arms}) animator->Object()->Get<HeldWeapon>()->Play("Shoot");

    // Flash, sound and case come from the weapon that is seen, though figure and arms both play
    // the shot.
    const Ref<Animator>& seen = _eyes->firstPerson ? _arms : _figure;
    const Ref<SceneObject> weapon = seen->Object()->Get<HeldWeapon>()->Model();
    const Ref<SceneObject> muzzle = PropManager::FindTransform(weapon, "FirePoint"), bolt = PropManager::FindTransform(weapon, "Bolt");
    Effects::PlayOn("shot-rifle", muzzle);
    Sounds::PlayAt(Sound::Find("weapons/rifle/shot"), muzzle->Position());
    Effects::Play("case", bolt->WorldPose());

    // The ray starts at the eyes and not at the muzzle, so it goes where the view points.
    const Vector3 from = _eyes->Object()->Position(), direction = _walker->View() * Vector3::Forward;
    const std::optional<Hit> hit = Physics::Ray(from, direction, reach, Physics::Usual.Without(24));
    // One shot in three: from a full magazine the third leaves 27 rounds and gets the first
    // tracer.
    if (_rounds % 3 == 0) Effects::PlayToward("tracer", muzzle->WorldPose(), hit ? hit->point : from + direction * reach);
    if (hit) Strike(*hit, direction);
}

void Rifle::Strike(const Hit& hit, const Vector3& direction) {
    constexpr float push = 6;
    Effects::Play("impact-" + Ground::MaterialOf(hit), {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
    if (const Ref<Rigidbody> body = hit.collider->Body()) body->AddForceAt(direction * push, hit.point, ForceMode::Impulse);
    for (const Ref<ShotNotices>& thing : hit.object->GetAllAbove<ShotNotices>()) thing->OnShot();
}

void Rifle::Reload() {
    if (_rounds < magazine && !_reload.IsRunning()) _reload = Start(FillUp());
}
Routine Rifle::FillUp() {
    constexpr float duration = 1.9f;
    for (const Ref<Animator>& animator : {_figure, _arms}) animator->Trigger("reload");
    co_await Seconds(duration);
    // Until now the old count stands, and the running routine keeps Fire from shooting.
    _rounds = magazine;
}
