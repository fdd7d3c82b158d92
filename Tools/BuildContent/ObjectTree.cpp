/*
 * Writes the parts and points of a model as a tree of XML objects. Each part hangs under its
 * parent, which must come earlier in the list because its node is looked up by number. Points then
 * go under their part, but on maps the standing points named in the table of groups are held back,
 * and AddGroups puts them under the parents that the game looks for.
 */
#include "ObjectTree.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

#include "Engine/Describe/Type.h"

using pugi::xml_node;

namespace {
    // Without the traces that reckoning leaves behind the fifth decimal.
    std::string Text(Vector3 value) {
        // Adding zero turns a negative zero into a plain one: -0.000001 rounds to -0, and would
        // otherwise be printed with its sign.
        for (int i = 0; i < 3; i++) value[i] = float(std::nearbyint(double(value[i]) * 1e5) / 1e5) + 0.f;
        return PrintText(value);
    }

    xml_node AddObject(xml_node parent, const std::string& name, const Pose& pose = {}) {
        xml_node object = parent.append_child("object");
        object.append_attribute("name") = name.c_str();
        if (pose.position != Vector3::Zero) object.append_attribute("position") = Text(pose.position).c_str();
        if (pose.rotation != Quaternion::Identity)
            object.append_attribute("rotation") = Text(pose.rotation.EulerAngles()).c_str();
        if (pose.scale != Vector3::One) object.append_attribute("scale") = Text(pose.scale).c_str();
        return object;
    }

    struct Group {
        std::vector<std::string> points;  // that belong to it
        const char* name;                 // that the game looks for
        const char* otherwise = "";       // where the map has none of them
    };
    // A name may stand in several groups: a point "Spawn_A" is written under "Respawn_Blue" and
    // again under "Respawn_Deathmatch".
    const Group groups[] = {
        {{"Spawn_A"}, "Respawn_Blue", "Spawn"},
        {{"Spawn_B"}, "Respawn_Red", "Spawn"},
        {{"Spawn", "Spawn_A", "Spawn_B"}, "Respawn_Deathmatch"},
        {{"Spawn_Bot"}, "Respawn_Bots"},
        {{"Patrol"}, "BOT_NODES"},
        {{"RespawnWarmUp"}, "RespawnWarmUp"},
        {{"RespawnStart"}, "RespawnStart"},
        {{"Pickup", "Loot", "equip"}, "Pickups"},
        {{"Place"}, "Places"},
        {{"Carrier"}, "Carrier"},
    };

    // The game's places lie where the middle of a figure would be.
    Pose Lifted(const ModelData::Point& point) {
        Pose pose = point.pose;
        // The prefix takes in "Spawn_A", "Spawn_B" and "Spawn_Bot" too.
        if (point.name.starts_with("Spawn") || point.name == "RespawnWarmUp" || point.name == "Patrol")
            pose.position += Vector3::Up;
        return pose;
    }

    void AddGroups(xml_node top, const std::vector<ModelData::Point>& points) {
        const auto isSpawn = [](const ModelData::Point& point) { return point.name.starts_with("Spawn"); };
        // The first spawn of any kind also gives the pose of "Respawn"; without spawns there is no
        // such object.
        const auto first = std::ranges::find_if(points, isSpawn);
        if (first != points.end()) AddObject(top, "Respawn", Lifted(*first));
        for (const Group& group : groups) {
            const auto isOfIt = [&](const ModelData::Point& point) {
                return !point.part && std::ranges::count(group.points, point.name);
            };
            // With nothing but plain "Spawn" points, blue and red each get all of them.
            std::vector<std::string> wanted{group.otherwise};
            if (std::ranges::any_of(points, isOfIt)) wanted = group.points;
            xml_node object;
            for (const ModelData::Point& point : points) {
                // Points on other parts than the first are already in the tree, under the part
                // that carries them.
                if (point.part || std::ranges::find(wanted, point.name) == wanted.end()) continue;
                // Made only at the first match, so a group without points leaves no empty object.
                if (!object) object = AddObject(top, group.name);
                AddObject(object, point.name, Lifted(point));
            }
        }
    }
    bool IsGrouped(const std::string& name) {
        const auto has = [&](const Group& group) { return std::ranges::count(group.points, name) > 0; };
        return std::ranges::any_of(groups, has);
    }
}

std::string ObjectTree(const ModelData& data) {
    pugi::xml_document document;
    std::vector<xml_node> objects;
    for (const ModelData::Part& part : data.parts) {
        const xml_node above = part.parent < 0 ? xml_node(document) : objects[part.parent];
        objects.push_back(AddObject(above, part.name, part.rest));
    }
    // Needs at least one part. Prepended, so that it stands before the child objects.
    objects[0].prepend_child("Model").append_attribute("path") = data.parts[0].name.c_str();
    for (const ModelData::Point& point : data.points)
        if (!data.isMap || point.part || !IsGrouped(point.name)) AddObject(objects[point.part], point.name, point.pose);
    if (data.isMap) AddGroups(objects[0], data.points);

    std::ostringstream text;
    document.save(text, "    ", pugi::format_default | pugi::format_no_declaration);
    return text.str();
}
