#pragma once
#include <cmath>

#include "Engine/Engine.h"
#include "Engine/Physics/Motor.h"
#include "PlayerManager_2.h"

// A fan that blows upward. It lifts this machine's player, who then
// rises and sinks above it for as long as he is in its trigger.
class VentilatorForce : public Component, public TriggerNotices {
    static constexpr float slowest = 5, quickest = 1;  // seconds for the way that is left
    float _lowest = 7, _highest = 15;                  // meters above it
    Ref<Motor> _motor;
    bool _rises = true;
    float _time = slowest;

    static Ref<Motor> MotorOf(const Ref<Collider>& somebody) {
        const Ref<PlayerManager_2> player = somebody->Object()->Get<PlayerManager_2>();
        return player && player->isMine() ? player->Object()->Get<Motor>() : nullptr;
    }
    void OnTriggerEntered(const Ref<Collider>& other) override {
        const Ref<Motor> motor = MotorOf(other);
        if (!motor) return;
        _motor = motor;
        _rises = true;
        _time = slowest;
    }
    void OnTriggerLeft(const Ref<Collider>& other) override {
        if (MotorOf(other)) LetGo();
    }
    void OnDeactivated() override { LetGo(); }
    void LetGo() {
        constexpr float usual = 20;
        if (_motor) {
            _motor->maxFallSpeed = usual;
            _motor->inputJump = false;
        }
        _motor = nullptr;
    }
    void OnPhysicsStep() override {
        if (!_motor) return;
        const float height = _motor->Object()->Position().y - Object()->Position().y;
        if (_rises ? height >= _highest : height <= _lowest) {
            _rises = !_rises;
            _time = slowest;
        }
        _time = std::max(quickest, _time - Time::PhysicsStep);
        _motor->inputJump = true;  // or he would stay on the ground
        const float left = std::max(1.f, _rises ? _highest - height : height - _lowest);
        _motor->maxFallSpeed = (_rises ? -left : left) / _time;
    }

    DESCRIBE(VentilatorForce, (Component), (), (_lowest, _highest))
};
