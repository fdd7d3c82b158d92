#pragma once
#include "Clip.h"
#include "Engine/Objects/SceneObject.h"

// All objects from an animated one down, each with its place at rest. Clips find them by name and are laid over that
// place in layers. What comes below the animated object later is found by itself; what leaves it is put back to rest.
class Joints {
public:
    void Find(SceneObject& top);
    void Release();  // puts all back to rest and forgets them

    // A pose is made anew each frame: Begin, then for each layer Lay its clips and EndLayer, then Apply.
    void Begin();
    void Lay(const Clip& clip, float time, float share);  // the shares of one layer add up to 1 at most
    // Parts that no clip of the layer names keep what lies below, or else they rest.
    enum class Over { Named, All, Added };
    // The layer rules only these parts and what hangs on them; without any it rules all.
    void EndLayer(Over over = Over::Named, const std::vector<int>& parts = {});
    void Apply(bool moveTop = true);

private:
    struct Joint {
        Ref<SceneObject> object;
        int parent = -1;
        Pose rest;
        Pose pose;                                           // against the rest, as the layers so far say
        Pose layer;                                          // the same of the present layer alone
        float share = 0;                                     // of the present layer
        bool shifts = false, turns = false, scales = false;  // whether a clip ever did
    };
    void Renew(SceneObject& top);
    bool AreBelow(const SceneObject& object, size_t& next) const;
    static void Gather(SceneObject& object, int parent, std::vector<Joint>& found);
    void Number();
    static void PutToRest(const Joint& joint);

    std::vector<Joint> _joints;  // depth first
    std::vector<int> _jointOf;   // for each number of a part, or -1
    float _layerShare = 0;

    friend void FollowLinks(Joints& copied);
};
void FollowLinks(Joints& copied);
