#pragma once
#include <unordered_map>
#include <unordered_set>
#include <vector>

class dtNavMesh;

// Roofs and tops of rocks that nobody can get to: a search for a way there would go over the whole map in vain.
// Left out, whoever wants to go there is led to what is near.
class RemotePlaces {
public:
    explicit RemotePlaces(dtNavMesh& mesh);
    void LeaveOut();

private:
    using Ways = std::unordered_map<unsigned, std::vector<unsigned>>;  // from each polygon to the next ones
    static std::unordered_set<unsigned> Reached(const Ways& ways, unsigned from);

    dtNavMesh& _mesh;
    Ways _on, _back;
    std::unordered_map<unsigned, float> _sizes;  // square meters
};
