#pragma once
#include <map>

#include "Engine/Engine.h"
#include "Loot.h"

class NetworkView;
class RelayPlayer;
class Witness;

// Anything that is known by a number in all games. The number is written into all that stand on a thing and below it.
struct ISceneObject {
    int SceneObjectId = 0;
    virtual ~ISceneObject() = default;
};

// The things of a battle that don't belong to its map and are the same in all games:
// loot, what the dead leave, blocks that players build. Whoever makes one gives it a
// number and tells the others; whoever takes or breaks one removes it for all.
class SceneObjectInstantiater : public Component {
public:
    struct Thing {
        TYPEOBJECT type = TYPEOBJECT::BUILD;
        std::string item;  // its key in the tables
        Pose pose;
        std::vector<int> resources;  // of a bag, by their types
        Ref<SceneObject> place;      // what it is made of stands below
        bool isOfMap = false;        // it has stood there from the start
        bool isNew = true;           // whoever is near sees it being built
    };

    static inline Ref<SceneObjectInstantiater> Instance;  // of the battle

    const std::map<int, Thing>& Things() const { return _things; }
    int GetGeneratedID();  // that no thing has
    int AddInSceneObjList(int idElement, const Vector3& position, const Quaternion& rotation, TYPEOBJECT type,
        const std::vector<int>& resources = {});
    // With a number that another game may have given.
    void Create(const Vector3& position, const Quaternion& rotation, int idElement, int id, int type,
        const std::vector<int>& resources);
    // Of the map, which each game has placed by itself.
    void RegisterObj(int idElement, const Ref<SceneObject>& block, int id);
    void DestroyInScene(int id);

    virtual float StrengthOfBlocks() const { return 1; }  // how many times as much they stand as the tables say

    // Told by others.
    virtual void CreateOnOthers(const Vector3& position, const Quaternion& rotation, int idElement, int id, int type,
        const std::vector<int>& resources);
    virtual void DestroyOnOthers(int id);

protected:
    // Numbers: those of each player begin with the one that he has in the room, so that two games never give the same.
    static constexpr int ofEach = 1 << 16;
    Ref<NetworkView> _view;
    std::map<int, Thing> _things;
    // Numbers of what was taken or broken. This game may hear only
    // later that it was there: then with the place of whoever took it.
    std::map<int, std::optional<Vector3>> _gone;

    static int NumbersOf(const std::shared_ptr<RelayPlayer>& player);  // the first of his
    bool IsPlaceFull(TYPEOBJECT type, const Vector3& place) const;
    virtual void Remove(int id, std::optional<Vector3> by = {});
    virtual bool CouldRemove(const Witness& player, int id) const;

private:
    std::vector<int> _toBuild;  // numbers
    int _count = 1;             // the next number that this game gives

    void OnCreated() override { Instance = this; }
    void OnFrame() override;
    Ref<SceneObject> MakePlace(const Thing& thing);
    void Tell(int idElement, int id) const;
    static void Build(const Thing& thing, int id);
    static void SetObjectsIDs(const SceneObject& root, int id);

    DESCRIBE(SceneObjectInstantiater, (Component), (CreateOnOthers, DestroyOnOthers), (_view))
};
