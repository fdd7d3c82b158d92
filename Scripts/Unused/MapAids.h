#pragma once
#include "Engine/Engine.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Label.h"
#include "ObjectTrees.h"

// Small tools for whoever makes maps. They stand in scenes of their own, and are called by buttons and keys.

// Changes the shading of all that is seen. First it gathers the materials with one of the two, then it gives them either.
class ArrayMapMaterials : public Component {
public:
    void FindDiffuse() { mapMaterials = With(diffuseShader); }
    void FindUnlit() { mapMaterials = With(unlitShader); }
    void SetUnlitMaterial() { Give(mapMaterials, unlitShader); }
    void SetDiffuseMaterial() { Give(mapMaterials, diffuseShader); }

    // The own material of each model: what several of them shared is parted.
    static std::vector<Material> With(Shading shading) {
        std::vector<Material> found;
        for (Model* const model : Model::All())
            if (const Material& material = model->OwnMaterial(); material && material.Shading() == shading) found.push_back(material);
        return found;
    }
    static void Give(std::vector<Material>& materials, Shading shading) {
        for (Material& material : materials) material.SetShading(shading);
    }

private:
    Shading unlitShader = Shading::Unlit, diffuseShader = Shading::Lit;
    std::vector<Material> mapMaterials;

    DESCRIBE(ArrayMapMaterials, (Component), (FindDiffuse, FindUnlit, SetUnlitMaterial, SetDiffuseMaterial), (unlitShader, diffuseShader))
};

// The same for any two shadings.
class ReplaceShaders : public Component {
public:
    void FindSource() { sourceMaterials = ArrayMapMaterials::With(sourceShader); }
    void Replace() { ArrayMapMaterials::Give(sourceMaterials, resultShader); }
    void FindAndReplace() { FindSource(), Replace(); }

private:
    Shading sourceShader = Shading::Lit, resultShader = Shading::Unlit;
    std::vector<Material> sourceMaterials;

    DESCRIBE(ReplaceShaders, (Component), (FindSource, Replace, FindAndReplace), (sourceShader, resultShader))
};

// Puts a material on all that stands below its object.
class InEditorMaterialChanger : public Component {
public:
    void ChangeMat() { ObjectTrees::SetMaterialRecursively(Object(), newMaterial); }

private:
    Material newMaterial;

    DESCRIBE(InEditorMaterialChanger, (Component), (ChangeMat), (newMaterial))
};

// Says how many pictures a second there are, in all scenes. Between the keys 1 and 2 it takes the average.
class TestFPS : public Component {
public:
    void startbutton() { use = true; }
    void stopbutton() { done = true; }
    float SredFPS = 0;  // of the last run

private:
    float updateInterval = 0.5f;  // seconds
    Ref<Label> texts;
    double lastInterval = Time::Real();
    int frames = 0;
    float fps = 0, AllFps = 0, timego = 0, timefpsis = 1;
    bool use = false, done = false;

    void OnCreated() override { Object()->SurviveSceneLoads(); }
    void OnFrame() override {
        if (Input::WentDown(Key::Alpha1)) startbutton();
        if (Input::WentDown(Key::Alpha2)) stopbutton();
        frames++;
        if (const double now = Time::Real(); lastInterval + updateInterval < now) {
            fps = float(frames / (now - lastInterval));
            frames = 0, lastInterval = now;
            texts->SetText("FPS: " + std::to_string(int(fps)));
        }
        if (use) Measure();
        if (!done) return;
        SredFPS = timego > 0 ? AllFps / timego : 0;
        use = done = false, timego = AllFps = 0;
    }
    // A sample each second.
    void Measure() {
        timego += Time::Delta(), timefpsis -= Time::Delta();
        if (timefpsis <= 0) timefpsis = 1, AllFps += fps;
    }

    DESCRIBE(TestFPS, (Component), (startbutton, stopbutton, SredFPS), (updateInterval, texts))
};

// Makes the things below its object solid or not.
class TestWorldScript : public Component {
public:
    void cklick_button_false() { SetSolid(false); }
    void cklick_button_true() { SetSolid(true); }

private:
    std::vector<Ref<SceneObject>> list;

    void OnFirstRun() override { list = Object()->Children(); }
    void SetSolid(bool solid) {
        for (const Ref<SceneObject>& thing : list)
            if (const Ref<BoxCollider> box = thing ? thing->Get<BoxCollider>() : nullptr) box->SetEnabled(solid);
    }

    DESCRIBE(TestWorldScript, (Component), (cklick_button_false, cklick_button_true))
};
