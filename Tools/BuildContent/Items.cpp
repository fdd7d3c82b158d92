#include "Items.h"

#include <algorithm>

#include "Engine/Content/Resources.h"
#include "Engine/Data/Csv.h"
#include "Engine/Text/Text.h"

namespace {
    // By the type of the armor: the ends of its models' names, and the joints that they hang on.
    // clang-format off
    const std::map<std::string, std::vector<std::pair<const char*, const char*>>> pieces = {
        {"Head", {{"-head", "Head_Rotate"}}},
        {"Body", {{"-body", "Body_Rotate"}}},
        {"Arms", {{"-arm-right", "Arm_Right"}, {"-arm-right-2", "Elbow_Right"},
                  {"-arm-left", "Arm_Left"}, {"-arm-left-2", "Elbow_Left"}}},
        {"Legs", {{"-leg-right", "Leg_Right"}, {"-leg-right-2", "Knee_Right"},
                  {"-leg-left", "Leg_Left"}, {"-leg-left-2", "Knee_Left"}}},
    };
    // clang-format on

    // What hangs on a joint of a figure, with the hand or foot at its end, as a tailor's dummy has it.
    void AddLimb(const Layout& figure, const std::string& joint, int part, Layout& layout) {
        const std::string side = joint.substr(joint.find('_') + 1);
        std::string end = joint;
        if (joint.starts_with("Elbow")) end = "Wrist_" + side;
        if (joint.starts_with("Knee")) end = "Foot_" + side;
        for (const Layout::Box& box : figure.boxes) {
            const std::string& of = figure.parts[size_t(box.part)].name;
            if (of != joint && of != end) continue;
            layout.boxes.push_back(box);
            layout.boxes.back().part = part;
        }
    }

    Pose Mirrored(const Pose& pose) {
        const auto& [place, turn, scale] = pose;
        return {{-place.x, place.y, place.z}, {turn.x, -turn.y, -turn.z, turn.w}};
    }

    // What makes a figure of a set lies over its plain pieces.
    // It has right limbs only, and the left ones are their twins.
    void AddFigure(const Layout& figure, const std::string& joint, const Given& given, Layout& layout) {
        const bool isLeft = joint.ends_with("_Left");
        const std::string name = isLeft ? joint.substr(0, joint.find('_')) + "_Right" : joint;
        for (const Layout::Box& box : figure.boxes) {
            const Layout::Part& of = figure.parts[size_t(box.part)];
            if (of.name != name) continue;
            const Vector3 place = of.pose.PointFromOutside(box.pose.position);
            const Pose pose{place, of.pose.rotation.Inverse() * box.pose.rotation};
            layout.boxes.push_back(box);
            layout.boxes.back().pose = given.pose * (isLeft ? Mirrored(pose) : pose);
            layout.boxes.back().part = given.part;
        }
    }
}

// Items.csv says where the models and pictures of a table's items go: into a folder, by a name from their rows and an
// ending. What it says of their model stands before what their rows say; an item of which neither says anything has
// none.
std::vector<TableItem> TableItem::All(const std::filesystem::path& assets) {
    std::vector<TableItem> items;
    std::map<int, TableItem> crafted;  // the first weapon of each slot
    for (auto& kind : ReadTable(Resources::ReadFile(assets / "Models/Items.csv"))) {
        const std::string &table = kind["table"], &makes = kind["makes"];
        for (auto& row : ReadTable(Resources::ReadFile(assets / "Tables" / (table + ".csv")))) {
            std::string model = row["model"];
            if (const std::string& trail = row["effect"]; !trail.empty())
                model = "trail-" + (trail == "pieces" ? model : trail);
            if (model.empty() && kind["model"].empty()) continue;
            const std::string type = pieces.contains(row["Type"]) ? row["Type"] : "";
            const std::string path = kind["folder"] + row[kind["name"]] + kind["ending"];
            items.push_back({row["key"], kind["model"] + model, row["paint"], type, path});
            TableItem& item = items.back();
            item.hasModel = makes != "picture";
            item.hasPicture = makes != "model";
            const int slot = std::atoi(row["Slot"].c_str());  // weapons count from 1, what hangs on them from 0
            if (table == "BR_Guns") crafted.try_emplace(slot - 1, item);
            if (table == "BR_GunSets" && crafted.contains(slot)) item.weapon = {crafted.at(slot)};
            if (makes != "picture") continue;
            item.clip = row["clip"];
            item.moment = row["moment"];
            item.view = row["view"];
        }
    }
    return items;
}

std::string TableItem::Values() const {
    std::string values;
    for (const std::string& value : {key, model, paint, type, clip, moment, view}) values += value + "|";
    return weapon.empty() ? values : values + weapon[0].Values();
}

Layout TableItem::Build(const Art& art, bool onDummy) const {
    Layout layout;
    layout.keepsModelsWhole = true;
    Builder builder(art, layout);
    Given given{.paint = builder.ReadPaint(paint)};
    if (!IsArmor()) {
        builder.BuildModel(model, given);
        layout.parts[0].name = key;
        return layout;
    }
    Layout figure;
    Builder(art, figure).BuildModel("drifter", {.paint = {{}, Tints("#6e6761 #57514c #7d756c")}});
    layout.parts.push_back({key, -1, {}});
    const std::vector<std::string> models = Text::Split(model, ' ');
    Layout over;
    if (models.size() > 1) Builder(art, over).BuildModel(models[1], {.paint = given.paint});
    for (const auto& [ending, joint] : pieces.at(type)) {
        if (onDummy && std::string_view(joint) == "Arm_Left") break;  // one arm can be shown larger
        given.pose = std::ranges::find(figure.parts, joint, &Layout::Part::name)->pose;
        given.part = given.joint = int(layout.parts.size());
        layout.parts.push_back({joint, 0, given.pose});
        if (onDummy) AddLimb(figure, joint, given.part, layout);
        builder.BuildModel(models[0] + ending, given);
        AddFigure(over, joint, given, layout);
    }
    return layout;
}
