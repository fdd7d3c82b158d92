#pragma once
#include <set>

#include "SceneObjectInstantiater.h"

// The things of a battle on a map that a player has built. The elements of the map can be broken like blocks; their
// numbers are their places in its list. Whoever comes later asks somebody who is there what has been built and broken
// since: so nothing grows with the hours, and whatever was said while he asked comes to the same, in whichever order.
// He doesn't wait long for the answer, but takes it whenever it comes.
class CustomMapObjectInstantiator : public SceneObjectInstantiater {
public:
    // A block that somebody has built, as newcomers hear of it.
    struct DataForUpdate {
        float posX = 0, posY = 0, posZ = 0;
        int rot = 0;  // around the upright, in degrees
        int elementId = 0, id = 0;

        DESCRIBE(DataForUpdate, (), (posX, posY, posZ, rot, elementId, id))
    };

    // --- Told by others
    void TellObjects() const;
    void TakeObjects(const std::string& built, const std::vector<int>& destroyed);

private:
    bool _knowsAll = false;
    std::map<int, int> _asked;      // players, by their actors, and how often
    std::set<int> _answered;        // those of them who have said what they know, or that they know nothing
    std::map<int, double> _breaks;  // until when each player has had his time for all that he has broken

    void OnFirstRun() override { Start(Ask()); }
    Routine Ask();
    void KnowAll();
    bool MayBeTold() const;  // an answer may still come
    bool HasRoom() const;    // for another block
    float StrengthOfBlocks() const override;
    void CreateOnOthers(const Vector3& position, const Quaternion& rotation, int idElement, int id, int type,
        const std::vector<int>& resources) override;
    bool CouldRemove(const Witness& player, int id) const override;
    void Remove(int id, std::optional<Vector3> by) override;
    void DestroyOnOthers(int id) override;

    DESCRIBE(CustomMapObjectInstantiator, (SceneObjectInstantiater), (TellObjects, TakeObjects))
};
