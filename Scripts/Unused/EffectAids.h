#pragma once
#include <random>

#include "Engine/Drawing/Camera.h"
#include "Engine/Drawing/Line.h"
#include "Engine/Engine.h"
#include "Engine/Time/Frame.h"

// For scenes whose effects are objects with a life of their own. What
// is only seen is an effect of Docs/effects.md, which costs less.

// Keeps things that come and go often. Its first child, which is switched off, holds those that rest. Whoever takes one
// gives it another parent, and it comes back by itself.
class BlocksContainer : public Component {
public:
    static inline Ref<SceneObject> blocksContainer;

    // One that rests, or else a new copy of the template.
    static Ref<SceneObject> GetPoolObject(const std::string& namePoolObject, const std::string& path) {
        const Ref<SceneObject> resting = blocksContainer ? blocksContainer->Child(namePoolObject) : nullptr;
        if (resting) return resting;
        const Ref<SceneObject> made = Copy(path, At(blocksContainer));
        if (made) made->SetName(namePoolObject);
        return made;
    }
    static Ref<SceneObject> SpawnPoolObjectAtPlace(
        const std::string& namePoolObject, const std::string& path, const Vector3& point) {
        const Ref<SceneObject> taken = GetPoolObject(namePoolObject, path);
        if (!taken) return {};
        taken->SetParent({});
        taken->SetPosition(point);
        return taken;
    }
    static void Return(const Ref<SceneObject>& object) {
        if (blocksContainer) object->SetParent(blocksContainer, Keep::Nothing);
        else object->Destroy();
    }

private:
    void OnCreated() override { blocksContainer = Object()->Child(0); }

    DESCRIBE(BlocksContainer, (Component), ())
};

// Ends its object after a while, each time that it becomes active.
class TimeToBlocksContainer : public Component {
    float time = 1;  // seconds
    bool _toBlocksContainer = false, _ignoreTimeScale = false, destroy = false;
    ActionList onFinish;

    void OnActivated() override { Start(Finish()); }
    void OnDeactivated() override { StopAll(); }
    Routine Finish() {
        for (float age = 0; age < time; age += _ignoreTimeScale ? Time::RealDelta() : Time::Delta())
            co_await NextFrame();
        onFinish();
        if (_toBlocksContainer) BlocksContainer::Return(Object());
        else if (destroy) Object()->Destroy();
        else Object()->SetActive(false);
    }

    DESCRIBE(TimeToBlocksContainer, (Component), (), (time, _toBlocksContainer, _ignoreTimeScale, destroy, onFinish))
};

// Flies straight ahead as far as a place is away, and rests again.
class LineTrail : public Component {
public:
    Routine LifeTimer(Vector3 finish) {
        constexpr float near = 2;
        const float distance = Vector3::Distance(Object()->Position(), finish);
        for (float life = distance < near ? 0 : distance / speed; life > 0; life -= Time::Delta()) {
            Object()->SetPosition(Object()->Position() + Object()->Forward() * (speed * std::min(life, Time::Delta())));
            co_await NextFrame();
        }
        BlocksContainer::Return(Object());
    }

private:
    float speed = 220;  // meters a second

    DESCRIBE(LineTrail, (Component), (), (speed))
};

// Draws where its object has been with the line beside it. What it leaves behind drifts, and goes after a moment.
class TrailSimulator : public Component {
    struct LRPoint {
        Vector3 pos;
        float life;  // seconds
    };
    float startLife = 0.7f;
    float spawnTimeInterval = 0.05f, spwnDistInterval = 0.1f;  // a new point after so many seconds, or meters
    Vector3 force;                                             // meters a second
    std::vector<LRPoint> pointsP;                              // the oldest first
    float _since = 0;

    void OnActivated() override { pointsP.clear(); }
    void OnFrame() override {
        const Vector3 place = Object()->Position();
        _since += Time::RealDelta();
        const bool isDue = pointsP.empty() || _since > spawnTimeInterval;
        if (isDue || Vector3::Distance(pointsP.back().pos, place) > spwnDistInterval) {
            pointsP.push_back({place, startLife});
            _since = 0;
        }
        for (LRPoint& point : pointsP) {
            point.pos += force * Time::RealDelta();
            point.life -= Time::RealDelta();
        }
        std::erase_if(pointsP, [](const LRPoint& point) { return point.life < 0; });
        Line& line = *Object()->Get<Line>();
        line.SetPointCount(int(pointsP.size()) + 1);
        for (size_t i = 0; i < pointsP.size(); i++) line.SetPoint(int(i), pointsP[i].pos);
        line.SetPoint(int(pointsP.size()), place);
    }

    DESCRIBE(TrailSimulator, (Component), (), (startLife, spawnTimeInterval, spwnDistInterval, force))
};

// Throws the bodies below it upward, each a little aside. All debris of a kind breaks apart in the same way.
class ExplosionForce : public Component {
    static constexpr unsigned MAGIC_SEED = 42;
    float force = 5, radiusKoeff = 0.15f;
    ForceMode forceMode = ForceMode::VelocityChange;
    std::minstd_rand rand{MAGIC_SEED};

    void OnActivated() override { Start(Burst()); }
    // Bodies that have just come can't be pushed yet.
    Routine Burst() {
        co_await EndOfFrame();
        const auto aside = [this] { return (float(rand() % 20) - 10) / 10 * radiusKoeff; };
        for (const Ref<Rigidbody>& body : Object()->GetAllBelow<Rigidbody>()) {
            body->SetKinematic(false);
            body->SetGravity(true);
            const float x = aside(), y = aside(), z = aside();
            body->AddForce((Vector3::Up + Vector3{x, y, z}).Normalized() * force, forceMode);
        }
    }

    DESCRIBE(ExplosionForce, (Component), (), (force, radiusKoeff, forceMode))
};

// Goes with the eye while it is active, such as a flame before it, and then back to where it was.
class FlameParticleHelper : public Component {
    Ref<SceneObject> myParent;
    Pose _own;

    void OnCreated() override {
        myParent = Object()->Parent();
        _own = Object()->LocalPose();
    }
    void OnActivated() override {
        Frame::Later([self = Ref(this)] {
            if (const Ref<Camera> eye = Camera::Main(); self && eye) self->Object()->SetParent(eye->Object());
        });
    }
    void OnDeactivated() override {
        Frame::Later([self = Ref(this)] {
            if (!self || !self->myParent) return;
            self->Object()->SetParent(self->myParent);
            self->Object()->SetLocalPose(self->_own);
        });
    }

    DESCRIBE(FlameParticleHelper, (Component), ())
};
