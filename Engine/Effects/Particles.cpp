/*
 * Ties a run on the stage to an object: it keeps the handle of the latest run, and stopping,
 * clearing and counting act on that one. The target is copied into the run after updates, so it
 * may move, change or vanish meanwhile.
 */
#include "Particles.h"

#include "Engine/Content/DataFile.h"
#include "Engine/Content/ObjectReader.h"

void Particles::SetEffect(const std::string& name) {
    if (!EffectFile::Find(name)) throw BadValue("there is no effect \"" + name + "\" below Assets/Effects");
    _effect = name;
}

void Particles::Play() {
    // A stopped run doesn't count as playing even while its pieces still fly, so Play then begins
    // a new one.
    if (!IsPlaying()) Restart();
}

void Particles::Restart() {
    // Has to come before the handle is replaced, since Stop and Clear can't reach the old run
    // afterwards.
    Stop();
    const EffectFile* file = EffectFile::Find(_effect);
    if (!file) return;
    _running = EffectStage::Begin(*file, Object()->WorldPose());
    _running->tint = tint;
    _running->carrier = Object();
    _running->carried = true;
}

void Particles::Stop() {
    if (_running) _running->run.Stop();
}

void Particles::Clear() {
    if (_running) _running->run.Clear();
}

bool Particles::IsPlaying() const { return _running && !_running->run.IsStopped() && !_running->run.IsOver(); }
int Particles::Count() const { return _running ? int(_running->run.Alive()) : 0; }

void Particles::OnActivated() {
    if (playAtOnce) Restart();
}
void Particles::OnDeactivated() { Clear(); }

void Particles::OnAfterUpdates() {
    if (!_running) return;
    _running->run.hasTarget = bool(target);
    if (target) _running->run.target = target->Position();
}

static void ReadEffect(SceneObject& top, const pugi::xml_node&, const DataFile& file) {
    const Ref<Particles> particles = top.Add<Particles>();
    // Throws on an unknown name, so the result of Find below needs no check.
    particles->SetEffect(file.Path());
    particles->playAtOnce = EffectFile::Find(file.Path())->loop;
}
static const ObjectReader::Kind effects("effect", &ReadEffect);
