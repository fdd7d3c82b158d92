#include "Particles.h"

void Particles::Play() {
    if (!IsPlaying()) Restart();
}

void Particles::Restart() {
    Stop();
    const EffectFile* file = EffectFile::Find(effect);
    if (!file) throw BadValue("there is no effect \"" + effect + "\" below Assets/Effects");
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
