#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <mutex>

#include "Engine/Engine.h"
#include "Engine/Time/Frame.h"

// An empty world for each test, with time that the test steps by hand.
struct World : testing::Test {
    World();
    ~World() override;

    // Lets frames of 1/50 s pass; the last one ends when the time is over.
    static void Run(double seconds) {
        for (double left = seconds; left > 1e-6; left -= 0.02) Frame::Run(left < 0.02 ? left : 0.02);
    }
    static void RunFrames(int count) {
        for (int i = 0; i < count; i++) Frame::Run(0.02);
    }
    // Adds a file to the content for this test, or stands in for one: a template, a scene, a clip.
    static void Write(const std::string& path, const std::string& text);
    static Ref<SceneObject> Make(const std::string& name = "Object", Ref<SceneObject> parent = {}) {
        return SceneObject::Make(name, parent);
    }
    // A box that nothing goes through: a wall, a floor.
    static Ref<BoxCollider> MakeSolid(const std::string& name, const Vector3& middle, const Vector3& size);
    static bool IsHeard(const std::string& sound);
    // What was logged as an error since the test began, or since the last time.
    std::vector<std::string> TakeErrors();

    static const std::filesystem::path folder;  // of each test: what the game keeps, and what Write adds

private:
    std::mutex _lock;  // any thread may log
    std::vector<std::string> _errors;
    int _listener;
};
