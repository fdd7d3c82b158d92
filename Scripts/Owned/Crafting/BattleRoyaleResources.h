#pragma once
#include <array>
#include <vector>

#include "Engine/Describe/Describe.h"
#include "Engine/Events/HandlerList.h"
#include "Singleton.h"

// What the player has gathered in this match to craft and to build with.
class BattleRoyaleResources : public Singleton<BattleRoyaleResources> {
public:
    enum class ResType { STEEL, GLASS, RUBBER, ELECTRIC, METEOR, WOOD, STEAM, SPRING, PLASTIC, Count };
    using Amounts = std::array<int, size_t(ResType::Count)>;  // of each type

    static inline HandlerList<> onChanged;
    static inline HandlerList<const Amounts&> onGained;  // what came just now

    void InitResources() { Change(Amounts{}); }
    int GetResByResType(ResType type) const { return _resources[size_t(type)]; }
    void AddResByBox(const std::string& nameOfBox) { Gain(ContentsOf(nameOfBox)); }
    void AddResPickup(const std::vector<int>& amounts);
    bool HaveResources() const { return _resources != Amounts{}; }
    bool EnoughRes(const Amounts& cost) const;
    void SpendingRes(const Amounts& cost);
    std::vector<int> GetInfoResources() const { return {_resources.begin(), _resources.end()}; }

    // From the tables: what breaking something brings, and what it takes to craft something.
    static Amounts ContentsOf(const std::string& box);
    static Amounts CostOf(const std::string& item);
    static std::string IconOf(ResType type) {
        return "BuildElements/BattleRoyale/res_" + std::to_string(int(type) + 1);
    }

private:
    Amounts _resources{};

    void Change(const Amounts& resources);
    void Gain(const Amounts& gain);
};
DESCRIBE_ENUM(BattleRoyaleResources::ResType, (STEEL, GLASS, RUBBER, ELECTRIC, METEOR, WOOD, STEAM, SPRING, PLASTIC))
