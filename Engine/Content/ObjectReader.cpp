#include "ObjectReader.h"

#include <algorithm>
#include <pugixml.hpp>

#include "Copier.h"
#include "Engine/Log/Log.h"
#include "Resources.h"
#include "Templates.h"

namespace {
    // The work on one file: first the tree is built, then fields are read, so that links find what stands further down.
    class Reading {
    public:
        Reading(const std::filesystem::path& file, const std::string& path) : _file(file.generic_string()), _path(path), _text(Resources::ReadFile(file)) {}

        Ref<SceneObject> Run() {
            pugi::xml_document document;
            const pugi::xml_parse_result result = document.load_buffer(_text.data(), _text.size());
            if (!result) return Report(result.offset, result.description()), nullptr;
            const pugi::xml_node top = document.document_element();
            if (std::string_view(top.name()) != "object") return Report(top, "a template begins with <object>, not <" + std::string(top.name()) + ">"), nullptr;

            _top = Build(top, {});
            if (_top)
                for (const auto& [component, element] : _unread) ReadFields(*component, element);
            return _top;
        }

        Ref<SceneObject> _top;

    private:
        void Report(ptrdiff_t offset, const std::string& mistake) const {
            const long line = 1 + std::count(_text.begin(), _text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(_text.size())), '\n');
            const std::string whole = _file + ":" + std::to_string(line) + ": " + mistake;
            if (ObjectReader::onMistake) ObjectReader::onMistake(whole);
            else Log::Error(whole);
        }
        void Report(const pugi::xml_node& element, const std::string& mistake) const { Report(element.offset_debug(), mistake); }

        template <class Deed>
        void Try(const pugi::xml_node& element, Deed deed) const {
            try {
                deed();
            } catch (const std::exception& error) {
                Report(element, error.what());
            }
        }

        Ref<SceneObject> Build(const pugi::xml_node& element, const Ref<SceneObject>& parent) {
            Ref<SceneObject> object;
            if (const pugi::xml_attribute path = element.attribute("template")) {
                const Template source(path.value());
                if (!source) return Report(element, "there is no template \"" + std::string(path.value()) + "\""), nullptr;
                object = Copier::CopyAsleep(*source.Top());
                object->SetName(source.Top()->Name());
            } else {
                object = Copier::MakeAsleep(_path.substr(_path.rfind('/') + 1));
            }
            if (parent) object->SetParent(parent, Keep::LocalPose);
            Change(element, object);
            return object;
        }

        // Gives an object what stands in its element.
        void Change(const pugi::xml_node& element, const Ref<SceneObject>& object) {
            for (const pugi::xml_attribute& attribute : element.attributes()) Try(element, [&] { ReadAttribute(*object, attribute); });
            for (const pugi::xml_node& child : element.children()) {
                if (child.type() != pugi::node_element) continue;
                const std::string name = child.name();
                if (name == "object") {
                    Build(child, object);
                } else if (name == "change") {
                    const Ref<SceneObject> changed = object->Child(child.attribute("object").value());
                    if (changed) Change(child, changed);
                    else Report(child, "there is no object \"" + std::string(child.attribute("object").value()) + "\" to change");
                } else {
                    Try(child, [&] { AddComponent(child, *object); });
                }
            }
        }

        void ReadAttribute(SceneObject& object, const pugi::xml_attribute& attribute) {
            const std::string_view name = attribute.name(), text = attribute.value();
            const auto read = [&]<class T>(T value) {
                TypeOf<T>().Read(&value, text, {});
                return value;
            };
            if (name == "name") object.SetName(std::string(text));
            else if (name == "position") object.SetLocalPosition(read(Vector3()));
            else if (name == "rotation") object.SetLocalRotation(read(Quaternion()));
            else if (name == "scale") object.SetLocalScale(read(Vector3()));
            else if (name == "active") object.SetActive(read(bool()));
            else if (name == "layer") object.SetLayer(read(int()));
            else if (name == "tag") object.SetTag(std::string(text));
            else if (name != "template" && name != "object")
                throw BadValue("an object has no \"" + std::string(name) + "\"; it has name, position, rotation, scale, active, layer, tag and template");
        }

        void AddComponent(const pugi::xml_node& element, SceneObject& object) {
            const Class* componentClass = Class::Find(element.name());
            if (!componentClass) throw BadValue("there is no class " + std::string(element.name()));
            // What a template has already is changed, not added again.
            const auto& components = object.Components();
            const auto existing = std::ranges::find_if(
                components, [&](Component* one) { return &one->Described() == componentClass && !std::ranges::count(_unread, one, &Unread::component); });
            Component* component = existing != components.end() ? *existing : &object.Add(*componentClass);
            _unread.push_back({component, element});
        }

        void ReadFields(Component& component, const pugi::xml_node& element) {
            const LinkPlace place{component.Object().Get(), _top.Get()};
            for (const pugi::xml_attribute& attribute : element.attributes()) Try(element, [&] { ReadField(component, attribute, place); });
            for (const pugi::xml_node& child : element.children()) {
                if (child.type() != pugi::node_element) continue;
                Try(child, [&] {
                    const Class::Field& field = FindField(component, child.name());
                    field.type->ReadElement(field.address(&component), child, place);
                });
            }
        }

        // A field with a setter is set through it, so that the setter can refuse what does not fit.
        void ReadField(Component& component, const pugi::xml_attribute& attribute, const LinkPlace& place) {
            const std::string name = attribute.name();
            if (name == "enabled") {
                bool enabled;
                ReadText(attribute.value(), enabled);
                return component.SetEnabled(enabled);
            }
            const std::string setter = "Set" + std::string(1, char(std::toupper((unsigned char)name[0]))) + name.substr(1);
            const Class::Operation* operation = component.Described().FindOperation(setter);
            if (operation && operation->parameters.size() == 1) {
                const Value text = std::string(attribute.value());
                operation->call(&component, {&text, 1});
                return;
            }
            const Class::Field& field = FindField(component, name);
            field.type->Read(field.address(&component), attribute.value(), place);
        }

        const Class::Field& FindField(Component& component, const std::string& name) {
            if (const Class::Field* field = component.Described().FindField(name)) return *field;
            std::string known;
            for (const Class::Field* field : component.Described().AllFields()) known += (known.empty() ? "" : ", ") + field->name;
            throw BadValue(component.Described().name + " has no field \"" + name + "\"; it has " + (known.empty() ? "none" : known));
        }

        struct Unread {
            Component* component;
            pugi::xml_node element;
        };
        std::string _file, _path, _text;
        std::vector<Unread> _unread;
    };
}

Ref<SceneObject> ObjectReader::Read(const std::filesystem::path& file, const std::string& path) { return Reading(file, path).Run(); }
