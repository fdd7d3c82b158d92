#pragma once
#include "BotController.h"
#include "Engine/Data/Json.h"
#include "Engine/Engine.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Label.h"
#include "Engine/Models/Surfaces.h"
#include "Maps.h"
#include "ObjectTrees.h"
#include "ZonePlan.h"

// Small tools for whoever makes maps. They stand in scenes of their own, and are called by buttons and keys.

// Changes the shading of all that is seen. First it gathers the
// materials with one of the two, then it gives them either.
class ArrayMapMaterials : public Component {
public:
    void FindDiffuse() { mapMaterials = With(diffuseShader); }
    void FindUnlit() { mapMaterials = With(unlitShader); }
    void SetUnlitMaterial() { Give(mapMaterials, unlitShader); }
    void SetDiffuseMaterial() { Give(mapMaterials, diffuseShader); }

    // The own material of each model: what several of them shared is parted.
    static std::vector<Material> With(Shading shading) {
        std::vector<Material> found;
        for (Model* const model : Model::All()) {
            const Material& material = model->OwnMaterial();
            if (material && material.Shading() == shading) found.push_back(material);
        }
        return found;
    }
    static void Give(std::vector<Material>& materials, Shading shading) {
        for (Material& material : materials) material.SetShading(shading);
    }

private:
    Shading unlitShader = Shading::Unlit, diffuseShader = Shading::Lit;
    std::vector<Material> mapMaterials;

    DESCRIBE(ArrayMapMaterials, (Component), (FindDiffuse, FindUnlit, SetUnlitMaterial, SetDiffuseMaterial),
        (unlitShader, diffuseShader))
};

// The same for any two shadings.
class ReplaceShaders : public Component {
public:
    void FindSource() { sourceMaterials = ArrayMapMaterials::With(sourceShader); }
    void Replace() { ArrayMapMaterials::Give(sourceMaterials, resultShader); }
    void FindAndReplace() {
        FindSource();
        Replace();
    }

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
            frames = 0;
            lastInterval = now;
            texts->SetText("FPS: " + std::to_string(int(fps)));
        }
        if (use) Measure();
        if (!done) return;
        SredFPS = timego > 0 ? AllFps / timego : 0;
        use = done = false;
        timego = AllFps = 0;
    }
    // A sample each second.
    void Measure() {
        timego += Time::Delta();
        timefpsis -= Time::Delta();
        if (timefpsis <= 0) {
            timefpsis = 1;
            AllFps += fps;
        }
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

// Strews plants over a whole map, to be saved with its scene: one
// in each cell of a grid, where the ground has the right tile.
class GrassCreator : public Component {
public:
    void StartRaycast() {
        index = 0;
        for (int across = 0; across < int(mapWidth) / int(cellSize); across++)
            for (int along = 0; along < int(mapLengh) / int(cellSize); along++)
                Try(Object()->Position() + Vector3{Within(across), 0, Within(along)});
        Log::Information("Count go = " + std::to_string(index));
    }
    void Delete() {
        while (parentGO->ChildCount()) parentGO->Child(0)->DestroyNow();
    }
    void DeleteAll() { Start(DeleteInShares()); }  // of a large map

private:
    float cellSize = 100, mapWidth = 1100, mapLengh = 1100;  // meters, from here along x and z
    LayerMask layers = Physics::Usual;
    std::string placeTile;  // "meadow"
    Ref<Model> map;
    std::vector<Template> go;
    Ref<SceneObject> parentGO;
    int index = 0;  // plants of the last time

    float Within(int cell) const { return cellSize * float(cell) + Random::Between(0.f, cellSize / 2); }
    void Try(const Vector3& from) {
        constexpr float deep = 0.1f;  // in the ground
        const std::optional<Hit> hit = Physics::Ray(from, -Vector3::Up, Physics::Unlimited, layers);
        if (!hit || Surfaces::TileAt(*map->Data(), hit->point, hit->normal) != placeTile) return;
        const Ref<SceneObject> plant = Copy(go[size_t(Random::Between(0, int(go.size())))], parentGO);
        plant->SetPosition(hit->point - hit->normal * deep);
        const Quaternion turned = Quaternion::Euler(0, Random::Between(0.f, 360.f), 0);
        plant->SetRotation(Quaternion::FromTo(Vector3::Up, hit->normal) * turned);
        index++;
    }
    Routine DeleteInShares() {
        constexpr int share = 100;
        for (int left = parentGO->ChildCount(); left > 0; left--) {
            parentGO->Child(0)->DestroyNow();
            if (left % share == 0) co_await EndOfFrame();
        }
    }

    DESCRIBE(GrassCreator, (Component), (StartRaycast, Delete, DeleteAll),
        (cellSize, mapWidth, mapLengh, layers, placeTile, map, go, parentGO, index))
};

// Bots that come here go on to somewhere else: it keeps them away from a place, or out of a crowd.
class BotNode : public Component, public TriggerNotices {
    bool hideInGame = true;
    Ref<Model> myVisual;

    void OnFirstRun() override {
        if (myVisual) myVisual->SetEnabled(!hideInGame);
    }
    void OnTriggerEntered(const Ref<Collider>& other) override {
        const Ref<BotController> bot = other->Object()->GetAbove<BotController>();
        if (bot && bot->state == BotState::GO_TO_NODE) bot->SwitchState(BotState::GO_TO_NODE);
    }

    DESCRIBE(BotNode, (Component), (), (hideInGame, myVisual))
};

// Shows how a storm could close in over the map: a copy of its mark, which
// is 1 m wide each way, for each circle. And what its setting looks like.
class StormAids : public Component {
public:
    std::string outputStormData;

    void ShowCircles() {
        const auto circles = PlannedZoneReducing::GetZoneCycles(0, ServerDataReducing::All(), Maps::SizeHere());
        for (const ZoneCycles& circle : circles) {
            if (!circle.radius) continue;  // the last one: all is storm
            const Ref<SceneObject> mark = Copy(stormEdge, Object());
            mark->SetPosition({circle.plannedPosX, 0, circle.plannedPosZ});
            mark->SetLocalScale({circle.radius, 1, circle.radius});
            mark->SetActive(true);
        }
    }
    void Generate() { outputStormData = Json::Write(std::vector<ServerDataReducing>{{1, 1, 1, 1}, {1, 1, 1, 2}}); }

private:
    Ref<SceneObject> stormEdge;

    DESCRIBE(StormAids, (Component), (ShowCircles, Generate, outputStormData), (stormEdge))
};
