/*
 * Makes trees of objects from XML files. Read takes the outermost element, makes the top object,
 * from a template if one is named, and hands it to the fill function registered for that element.
 * For objects and scenes this is Reading, which builds the tree, notes each component with its
 * element, and reads the fields at the end. Most mistakes are reported where they stand, and
 * reading goes on behind them.
 */
#include "ObjectReader.h"

#include <algorithm>
#include <map>

#include "Copier.h"
#include "DataFile.h"
#include "Engine/Objects/Layers.h"
#include "Templates.h"

namespace {
    // Made at its first use, since static Kinds in other source files may register early. The
    // transparent comparison allows a search by string_view without making a string.
    std::map<std::string, ObjectReader::Kind::Fill, std::less<>>& Kinds() {
        static std::map<std::string, ObjectReader::Kind::Fill, std::less<>> kinds;
        return kinds;
    }

    // A new object, or a copy of the template that its element names; none when there is no such template.
    Ref<SceneObject> MakeFor(const pugi::xml_node& element, const DataFile& file) {
        const pugi::xml_attribute path = element.attribute("template");
        if (!path) return Copier::MakeAsleep("Object");
        const Template source(path.value());
        if (source) return Copier::CopyAsleep(*source.Top());
        file.Report(path, "there is no template \"" + std::string(path.value()) + "\"");
        return {};
    }

    // The work on one file: first the tree is built, then fields are read, so that links find what stands further down.
    class Reading {
    public:
        Reading(const DataFile& file, SceneObject& top) : _file(file), _top(top) {}

        void Run(const pugi::xml_node& element) {
            // This goes through all children and fills _unread; not one field is read before it is
            // done.
            Change(element, _top);
            for (const auto& [component, from] : _unread)
                ReadFields(component->ItsClass(), component, from, {component->Object().Get(), &_top, &_file});
        }

    private:
        void Build(const pugi::xml_node& element, SceneObject& parent) {
            const Ref<SceneObject> object = MakeFor(element, _file);
            if (!object) return;
            // Hung in before its own element is read. Keeping the local pose means that a
            // template's position counts from the new parent.
            object->SetParent(&parent, Keep::LocalPose);
            Change(element, *object);
        }

        // Gives an object what stands in its element.
        void Change(const pugi::xml_node& element, SceneObject& object) {
            // Each attribute is tried by itself, so a wrong one is reported and the others still
            // take effect.
            for (const pugi::xml_attribute& attribute : element.attributes())
                _file.Try(attribute, [&] { ReadAttribute(object, attribute); });
            for (const pugi::xml_node& child : element.children()) {
                if (child.type() != pugi::node_element) continue;
                const std::string_view name = child.name();
                if (name == "object") {
                    Build(child, object);
                } else if (name == "change") {
                    const std::string path = child.attribute("object").value();
                    // Finds only what is there by now: parts of a template, or objects that stand
                    // further up in the element.
                    const Ref<SceneObject> changed = object.Child(path);
                    if (changed) Change(child, *changed);
                    else _file.Report(child, "there is no object \"" + path + "\" to change");
                } else {
                    _file.Try(child, [&] { AddComponent(child, object); });
                }
            }
        }

        void ReadAttribute(SceneObject& object, const pugi::xml_attribute& attribute) {
            const std::string_view name = attribute.name(), text = attribute.value();
            const auto read = [&]<class T>(T value) {
                // Read into a value of its own first: if that throws, the setter isn't reached and
                // the object keeps what it had.
                TypeOf<T>().Read(&value, text, {});
                return value;
            };
            // The template and object attributes are let through at the end of this chain, because
            // MakeFor and Change have used them already.
            if (name == "name") object.SetName(std::string(text));
            else if (name == "position") object.SetLocalPosition(read(Vector3()));
            else if (name == "rotation") object.SetLocalRotation(read(Quaternion()));
            else if (name == "scale") object.SetLocalScale(read(Vector3()));
            else if (name == "active") object.SetActive(read(bool()));
            else if (name == "layer") object.SetLayer(Layers::Find(text));
            else if (name == "tag") object.SetTag(std::string(text));
            else if (name != "template" && name != "object")
                throw BadValue("an object has no \"" + std::string(name) +
                    "\"; it has name, position, rotation, scale, active, layer, tag and template");
        }

        void AddComponent(const pugi::xml_node& element, SceneObject& object) {
            const Class* componentClass = Class::Find(element.name());
            if (!componentClass)
                throw BadValue("there is no class " + std::string(element.name()) + " that ends with DESCRIBE");
            // What a template has already is changed, not added again.
            const auto& components = object.Components();
            // A component that an element has claimed is passed over, so several of one class are
            // possible. If the template has one Light and the file lists two, the first changes
            // the template's and the second, finding it in _unread, adds another.
            const auto existing = std::ranges::find_if(components, [&](Component* one) {
                return &one->ItsClass() == componentClass && !std::ranges::count(_unread, one, &Unread::component);
            });
            Component* component = existing != components.end() ? *existing : &object.Add(*componentClass);
            // Only noted here. Its fields may link to objects that are not built yet, so Run reads
            // them later.
            _unread.push_back({component, element});
        }

        // The element is a mere handle into the parsed document, so this must not outlive the
        // DataFile; Read keeps that until the fill function is done.
        struct Unread {
            Component* component;
            pugi::xml_node element;
        };
        const DataFile& _file;
        SceneObject& _top;
        std::vector<Unread> _unread;
    };

    void ReadObjects(SceneObject& top, const pugi::xml_node& element, const DataFile& file) {
        Reading(file, top).Run(element);
    }
    // Both elements are read in the same way.
    const ObjectReader::Kind objects("object", &ReadObjects), scenes("scene", &ReadObjects);
}

// Registering the same element a second time replaces its function.
ObjectReader::Kind::Kind(const char* element, Fill fill) { Kinds()[element] = fill; }

bool ObjectReader::Knows(std::string_view element) { return Kinds().contains(element); }

Ref<SceneObject> ObjectReader::Read(const std::filesystem::path& path, const std::string& name) {
    const DataFile file(path, name);
    const pugi::xml_node element = file.Top();
    // Nothing to report here, since DataFile has done it when it failed to parse.
    if (!element) return {};
    const auto kind = Kinds().find(std::string_view(element.name()));
    if (kind == Kinds().end()) {
        file.Report(element, "no objects can be made of <" + std::string(element.name()) + ">");
        return nullptr;
    }

    // The outermost element may name a template too; what stands in it then changes the copy.
    const Ref<SceneObject> top = MakeFor(element, file);
    if (!top) return {};
    // Set before the element is read, so the file's name is the default and a name attribute wins
    // over it.
    top->SetName(file.Name());
    // An error that gets this far is reported at the outermost element, and the object is returned
    // with what it has received until then.
    file.Try(element, [&] { kind->second(*top, element, file); });
    return top;
}
