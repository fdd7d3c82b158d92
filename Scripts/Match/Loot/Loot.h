#pragma once
#include <string>

#include "Engine/Describe/Describe.h"

// What the numbered things of a battle are: see SceneObjectInstantiater. These numbers travel between games.
enum class TYPEOBJECT { BUILD = -2, RESOURCE_CONTAINER, ARMOR, GUNS, CONSUMBLES, RESOURCE_PICKUPS };
DESCRIBE_ENUM(TYPEOBJECT, (BUILD, RESOURCE_CONTAINER, ARMOR, GUNS, CONSUMBLES, RESOURCE_PICKUPS))

// Games tell each other of things by numbers, the tables know them by keys.
class Loot {
public:
    static constexpr int RESOURCE_PICKUP_ID = 59;  // the bag with what the dead had gathered
    static constexpr float Above = 0.5f;           // the ground, in meters: where the middle of a pickup is

    static std::string KeyOf(int number, TYPEOBJECT type);  // empty when there is none
    static std::string ModelOf(const std::string& key, TYPEOBJECT type);
};
