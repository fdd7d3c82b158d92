#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

// What every game does, without being one: it goes through many small things that lie anywhere in memory, and each asks
// for others. Whatever computes is compared with it.
class PlainWork {
public:
    PlainWork();
    void Do();  // takes about a millisecond

private:
    struct Thing {
        virtual ~Thing() = default;
        virtual void Step(const PlainWork& work) = 0;
        std::string name;
        float place[3], speed[3]{};
        const Thing* other = nullptr;
    };
    struct Follower : Thing {
        void Step(const PlainWork& work) override;
    };
    struct Chooser : Thing {
        void Step(const PlainWork& work) override;
    };

    std::vector<std::unique_ptr<Thing>> _things;
    std::unordered_map<std::string, const Thing*> _names;
};
