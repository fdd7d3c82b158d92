#include <algorithm>
#include <functional>

#include "Button.h"
#include "CheckBox.h"
#include "Engine/Content/Copier.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/ObjectReader.h"
#include "Label.h"
#include "NarrowScreen.h"
#include "Panel.h"
#include "PanelAttributes.h"
#include "PanelText.h"
#include "Pictures.h"
#include "ProgressBar.h"
#include "ScrollBar.h"
#include "ScrollView.h"
#include "Slider.h"
#include "Sprite.h"
#include "Stack.h"
#include "TouchArea.h"

// Makes objects of a panel that a person wrote: one for each widget, with the components that it stands for.
// Links and actions are read last, so that they find what stands further down.
namespace {
    using Element = PanelText::Element;

    class PanelReader {
    public:
        PanelReader(SceneObject& top, const DataFile& file) : _top(top), _file(file) {}

        void Run(const pugi::xml_node& panel) {
            const Ref<Panel> widget = _top.Add<Panel>();
            for (const pugi::xml_attribute& attribute : panel.attributes())
                _file.Try(attribute, [&] { PanelAttributes::Set(_top, attribute.name(), attribute.value()); });
            // What lies behind a darkened screen can't be touched.
            if (widget->scrim > 0) {
                const Ref<TouchArea> area = _top.Add<TouchArea>();
                area->fits = false;
                area->size = {10000, 10000};
            }
            for (const Element& element : PanelText::Read(panel, _file)) Build(element, _top, {"left", widget->Depth(), {}});
            for (const auto& read : _links) read();
            if (!_changes.empty()) _top.Add<NarrowScreen>()->changes = _changes;
        }

    private:
        // What an element takes over from those that it stands in.
        struct Around {
            std::string align = "left";  // of texts
            int depth = 0;               // of panels
            Ref<ScrollView> view;        // that is scrolled when something in it is dragged
        };

        void Build(const Element& element, SceneObject& parent, Around around) {
            const auto kind = Kinds().find(element.name);
            if (kind == Kinds().end()) return AddComponent(element, parent);

            SceneObject& object = *Copier::MakeAsleep(element.name);
            object.SetParent(&parent, Keep::LocalPose);
            kind->second(object, element);
            if (element.Find("kind") && !object.Get<Button>()) object.Add<Button>();
            if (object.Get<Button>()) object.Add<TouchArea>(), PanelAttributes::Set(object, "sound", "interface/press");
            if (const Ref<Panel> panel = object.Get<Panel>()) panel->SetDepth(around.depth);
            ReadAttributes(element, object);
            KeepSize(element, object);

            const std::string* align = element.Find("align");
            if (element.name == "label" && !align) PanelAttributes::Set(object, "align", element.Find("left") ? "left" : element.Find("right") ? "right" : around.align);
            around.align = align ? align->substr(0, align->find(' ')) : element.name == "row" || element.name == "column" ? "left" : "middle";
            if (const Ref<Panel> panel = object.Get<Panel>()) around.depth = panel->Depth();

            SceneObject* inside = &object;
            if (element.name == "view") {
                inside = &MakeView(element, object, around.depth);
                around.view = inside->Get<ScrollView>();
            }
            for (const Element& child : element.inside) Build(child, *inside, around);
            if (around.view && inside->Get<TouchArea>() && !object.Get<Slider>()) inside->Add<DragScroll>()->view = around.view;
        }

        // A button whose picture can't be stretched is as large as that.
        void KeepSize(const Element& element, SceneObject& object) {
            const Ref<Sprite> sprite = object.Get<Sprite>();
            const Pictures::Picture* picture = object.Get<Button>() && sprite ? Pictures::Find(sprite->Picture()) : nullptr;
            if (!picture || picture->HasBorders()) return;
            if (!element.Find("width")) sprite->SetWidth(Length::Fixed(picture->Wide()));
            if (!element.Find("height")) sprite->SetHeight(Length::Fixed(picture->High()));
        }

        // What can be scrolled stands on a panel of its own, which is moved.
        SceneObject& MakeView(const Element& element, SceneObject& object, int depth) {
            SceneObject& view = *Copier::MakeAsleep("View");
            view.SetParent(&object, Keep::LocalPose);
            const Ref<Panel> panel = view.Add<Panel>();
            panel->clips = true;
            panel->SetDepth(depth);
            view.Add<TouchArea>();
            const Ref<ScrollView> scroll = view.Add<ScrollView>();
            if (const std::string* margin = element.Find("margin")) ReadField(ClassOf<ScrollView>(), scroll.Get(), "margin", *margin + " " + *margin, {});
            return view;
        }

        void ReadAttributes(const Element& element, SceneObject& object) {
            // The color of a text or picture is its own; that of anything else is for what is in it.
            static constexpr std::string_view colored[] = {"label", "icon", "picture", "bar"};
            for (const auto& [written, said] : element.attributes) {
                const std::string name = written == "color" && !std::ranges::count(colored, element.name) ? "ink" : written;
                if (element.name == "view" && name == "margin") continue;  // of what is in it
                const std::string wide = said[0].value_or(""), narrow = said[1].value_or("");
                element.file->Try(element.source, [&] {
                    if (element.name == "scroll" && name == "of") return Link(element, object, "view", wide + "/View");
                    if (said[0]) PanelAttributes::Set(object, name, wide);
                    if (said[0] != said[1]) _changes.push_back({&object, name, wide, narrow});
                });
            }
            if (element.there[0] != element.there[1]) _changes.push_back({&object, "active", element.there[0] ? "true" : "false", element.there[1] ? "true" : "false"});
            if (!element.there[0]) object.SetActive(false);
        }

        // Neither a widget nor a piece: a list of a component that is there, such as onClick, or one more component.
        void AddComponent(const Element& element, SceneObject& object) {
            element.file->Try(element.source, [&] {
                for (Component* component : object.Components())
                    if (const Class::Field* field = component->ItsClass().FindField(element.name)) {
                        _links.push_back([=, this, &object] {
                            element.file->Try(element.source, [&] {
                                field->type->ReadElement(field->address(component), element.source, {&object, &_top, element.file});
                            });
                        });
                        return;
                    }
                const Class* described = Class::Find(element.name);
                if (!described) throw BadValue("there is no widget, piece or component " + element.name);
                Component* component = &object.Add(*described);
                for (const auto& [name, said] : element.attributes) Link(element, object, name, said[0].value_or(""), component);
                _links.push_back([=, this, &object] {
                    for (const pugi::xml_node& child : element.source.children())
                        if (const Class::Field* field = described->FindField(child.name()))
                            element.file->Try(child, [&] { field->type->ReadElement(field->address(component), child, {&object, &_top, element.file}); });
                });
            });
        }

        void Link(const Element& element, SceneObject& object, const std::string& name, const std::string& text, Component* component = nullptr) {
            _links.push_back([=, this, &object] {
                Component* const owner = component ? component : object.Get<Widget>().Get();
                element.file->Try(element.source, [&] { ReadField(owner->ItsClass(), owner, name, text, {component ? &object : &_top, &_top, element.file}); });
            });
        }

        using Make = void (*)(SceneObject& object, const Element& element);
        static const std::map<std::string, Make, std::less<>>& Kinds() {
            // Without a size of its own, a box fills its parent.
            static const auto addBack = [](SceneObject& object, const Element& element) {
                if (element.Find("back") || element.Find("kind")) object.Add<Sprite>();
                else object.Add<Widget>();
            };
            static const auto addBox = [](SceneObject& object, const Element& element) {
                addBack(object, element);
                object.Get<Widget>()->SetWidth(Length::Fill());
                object.Get<Widget>()->SetHeight(Length::Fill());
            };
            static const auto addStack = [](SceneObject& object, Direction direction, Vector2 align) {
                const Ref<Stack> stack = object.Add<Stack>();
                stack->direction = direction;
                stack->align = align;
            };
            static const std::map<std::string, Make, std::less<>> kinds{
                {"box", addBox},
                {"view", addBox},
                {"clip", [](SceneObject& object, const Element&) { object.Add<Panel>()->clips = true; }},
                {"panel", [](SceneObject& object, const Element&) { object.Add<Panel>(); }},
                {"row",
                    [](SceneObject& object, const Element& element) {
                        addBack(object, element), addStack(object, Direction::Row, {0, 0.5f});
                    }},
                {"column",
                    [](SceneObject& object, const Element& element) {
                        addBack(object, element), addStack(object, Direction::Column, {0, 0});
                    }},
                {"picture", [](SceneObject& object, const Element&) { object.Add<Sprite>(); }},
                {"icon",
                    [](SceneObject& object, const Element&) {
                        object.Add<Sprite>()->inked = true;
                        PanelAttributes::Set(object, "size", "32");
                    }},
                {"label", [](SceneObject& object, const Element&) { object.Add<Label>(); }},
                {"button",
                    [](SceneObject& object, const Element&) {
                        object.Add<Sprite>();
                        addStack(object, Direction::Row, {0.5f, 0.5f});
                        object.Add<Button>();
                    }},
                {"toggle",
                    [](SceneObject& object, const Element&) {
                        object.Add<CheckBox>(), object.Add<TouchArea>();
                        PanelAttributes::Set(object, "sound", "interface/toggle");
                    }},
                {"slider", [](SceneObject& object, const Element&) { object.Add<Slider>(), object.Add<TouchArea>(); }},
                {"bar", [](SceneObject& object, const Element&) { object.Add<ProgressBar>(); }},
                {"scroll", [](SceneObject& object, const Element&) { object.Add<ScrollBar>(), object.Add<TouchArea>(); }},
            };
            return kinds;
        }

        SceneObject& _top;
        const DataFile& _file;
        std::vector<std::function<void()>> _links;
        std::vector<NarrowScreen::Change> _changes;
    };

    const ObjectReader::Kind panels("panel", [](SceneObject& top, const pugi::xml_node& element, const DataFile& file) { PanelReader(top, file).Run(element); });
}
