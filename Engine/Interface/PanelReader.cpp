/*
 * Builds the tree of widgets that a panel file describes. Build makes one object for an element,
 * gives it components by its name, sets its attributes and goes on with the elements inside,
 * handing down alignment, depth and the view around them. Two lists fill up on the way: links,
 * which are read once all objects exist, and the differences between wide and narrow screens,
 * which become NarrowScreen components at the end. A reader serves for a single panel.
 */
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
#include "PlaceInList.h"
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
            // The panel has to be there before its attributes are set, and they before
            // CoverBehind, which asks for the scrim.
            const Ref<Panel> widget = _top.Add<Panel>();
            for (const pugi::xml_attribute& attribute : panel.attributes())
                _file.Try(attribute, [&] { PanelAttributes::Set(_top, attribute.name(), attribute.value()); });
            CoverBehind(*widget);
            // The elements live only until this call returns; the links that are read next hold
            // copies of those they need.
            BuildAll(PanelText::Read(panel, _file), _top, {"left", widget->Depth(), {}});
            // The list is walked here, so reading a link must not add another one.
            for (const auto& read : _links) read();
            // Each beside its widget, so that copies of that change
            // too. Only what is switched off can't switch itself on.
            for (const NarrowScreen::Change& change : _changes) {
                const Ref<SceneObject> owner = change.attribute == "active" ? change.object->Parent() : change.object;
                owner->GetOrAdd<NarrowScreen>()->changes.push_back(change);
            }
        }

    private:
        // What lies behind a darkened screen can't be touched.
        static void CoverBehind(const Panel& panel) {
            if (panel.scrim <= 0) return;
            const Ref<TouchArea> area = panel.Object()->Add<TouchArea>();
            // The area has a size of its own, far beyond the panel, just as the scrim is drawn
            // larger than the panel.
            area->fits = false;
            area->size = {10000, 10000};
        }

        // What an element takes over from those that it stands in.
        struct Around {
            std::string align = "left";  // of texts
            int depth = 0;               // of panels
            Ref<ScrollView> view;        // that is scrolled when something in it is dragged
        };

        void BuildAll(const std::vector<Element>& elements, SceneObject& parent, const Around& around) {
            for (const Element& element : elements) element.Try([&] { Build(element, parent, around); });
        }

        // `around` is a copy: what is changed in it below reaches the elements inside, not the
        // ones beside.
        void Build(const Element& element, SceneObject& parent, Around around) {
            const auto kind = Kinds().find(element.name);
            const Class* const own = kind == Kinds().end() ? WidgetOfItsOwn(element, parent) : nullptr;
            // The names in Kinds come first, then classes that stand for a widget. What is left
            // belongs to the parent and makes no object.
            if (kind == Kinds().end() && !own) return AddComponent(element, parent);

            SceneObject& object = *Copier::MakeAsleep(element.name);
            object.SetParent(&parent, Keep::LocalPose);
            Component* const component = own ? AddOwn(*own, element, object) : nullptr;
            if (!own) kind->second(object, element);
            // Any element with a kind becomes a button. This comes before the attributes, so that
            // kind finds the component it is set on.
            if (element.Find("kind") && !object.Get<Button>()) object.Add<Button>();
            if (object.Get<Button>()) {
                object.GetOrAdd<TouchArea>();
                // A default: set before the element's own attributes, so that a written sound
                // replaces it.
                PanelAttributes::Set(object, "sound", "interface/press");
            }
            // The inherited depth comes before the attributes, which may set another. That one is
            // then read back below and handed on to what is inside.
            if (const Ref<Panel> panel = object.Get<Panel>()) panel->SetDepth(around.depth);
            ReadAttributes(element, object, component);
            if (const Ref<Panel> panel = object.Get<Panel>()) CoverBehind(*panel);
            // Only after the attributes, as they decide which picture the button has.
            KeepSize(element, object);

            const std::string* align = element.Find("align");
            if (object.Get<Label>() && !align) {
                // A label without align takes the side that it is anchored to, then what it
                // inherits: one with right="20" is aligned right, even in a column.
                const std::string side = element.Find("left") ? "left" : element.Find("right") ? "right" : around.align;
                PanelAttributes::Set(object, "align", side);
            }
            const bool isStack = element.name == "row" || element.name == "column";
            // Only the part across is handed on, "left" of "left top". Without align, texts start
            // at the left in rows and columns and stand in the middle of anything else, such as a
            // button.
            around.align = align ? align->substr(0, align->find(' ')) : isStack ? "left" : "middle";
            if (const Ref<Panel> panel = object.Get<Panel>()) around.depth = panel->Depth();

            SceneObject* inside = &object;
            if (element.name == "view") {
                // From here on the children go onto the inner panel, and the view they can scroll
                // is this one, no longer one further out.
                inside = &MakeView(element, object, around.depth);
                around.view = inside->Get<ScrollView>();
            }
            BuildAll(element.inside, *inside, around);
            // Needs the children with their anchors, so it follows BuildAll.
            if (element.name == "view") BeginAtItsEdge(*inside);
            // Also outside of a view: code may copy it into one.
            if (inside->Get<TouchArea>() && !object.Get<Slider>()) {
                inside->Add<DragScroll>()->view = around.view;
                inside->Add<PlaceInList>();
            }
        }

        // The class of a widget or component of the game, where its element stands for a widget: a component does when
        // it is given a place or holds widgets. Any other belongs to the widget that it stands in.
        const Class* WidgetOfItsOwn(const Element& element, const SceneObject& parent) const {
            const auto hasField = [&](const Component* one) { return one->ItsClass().FindField(element.name); };
            // A list of a component that is already there wins over a class of the same name, as
            // in AddComponent.
            if (std::ranges::any_of(parent.Components(), hasField)) return nullptr;
            const Class* const described = Class::Find(element.name);
            if (!described || !described->make) return nullptr;
            const auto isPlace = [&](const auto& attribute) {
                // An attribute that the class has itself is its own value and says nothing about a
                // place.
                return PanelText::IsPlace(attribute.first) && !PanelAttributes::Has(*described, attribute.first);
            };
            // A child named like a field fills that field; only another one has to be a widget.
            const auto isWidget = [&](const Element& child) { return !described->FindField(child.name); };
            const bool standsAlone =
                std::ranges::any_of(element.attributes, isPlace) || std::ranges::any_of(element.inside, isWidget);
            return standsAlone || described->Is(ClassOf<Widget>()) ? described : nullptr;
        }

        static Component* AddOwn(const Class& own, const Element& element, SceneObject& object) {
            // A component that is no widget needs one beside it to have a place, so it gets what a
            // box has.
            if (!own.Is(ClassOf<Widget>())) Kinds().find("box")->second(object, element);
            Component& component = object.Add(own);
            // Asked after the component is added, since it may be the very one that wants to hear
            // of touches.
            if (object.Get<TouchNotices>()) object.Add<TouchArea>();
            return &component;
        }

        // What is longer than its view is read from the top, or a row from the left.
        static void BeginAtItsEdge(SceneObject& view) {
            const Vector2 margin = view.Get<ScrollView>()->margin;
            for (const Ref<SceneObject>& child : view.Children()) {
                const Ref<Widget> widget = child->Get<Widget>();
                const Ref<Stack> stack = child->Get<Stack>();
                // Who has fixed the top or the bottom has chosen the place himself.
                if (!widget || widget->top.held || widget->bottom.held) continue;
                // A row that wraps grows downwards like a column, so it is held at the top.
                const bool isRow = stack && stack->direction == Direction::Row && !stack->wrap;
                // With a margin of 12, a row begins 12 from the left and anything else 12 below
                // the top. A row whose sides are already held gets the top as well.
                if (isRow && !widget->left.held && !widget->right.held) widget->left = {{}, 0, margin.x};
                else widget->top = {{}, 1, -margin.y};
            }
        }

        // A button whose picture can't be stretched is as large as that.
        void KeepSize(const Element& element, SceneObject& object) {
            const Ref<Sprite> sprite = object.Get<Sprite>();
            if (!sprite || !object.Get<Button>()) return;
            const Pictures::Picture* picture = Pictures::Find(sprite->Picture());
            // A picture with borders can be stretched, so the button keeps the size that it would
            // have anyway.
            if (!picture || picture->HasBorders()) return;
            // Each side by itself: a written width leaves the height to the picture.
            if (!element.Find("width")) sprite->SetWidth(Length::Fixed(picture->Wide()));
            if (!element.Find("height")) sprite->SetHeight(Length::Fixed(picture->High()));
        }

        // What can be scrolled stands on a panel of its own, which is moved.
        SceneObject& MakeView(const Element& element, SceneObject& object, int depth) {
            SceneObject& view = *Copier::MakeAsleep("View");
            view.SetParent(&object, Keep::LocalPose);
            const Ref<Panel> panel = view.Add<Panel>();
            panel->clips = true;
            // The same depth as the panel around it; what is inside then inherits it from here.
            panel->SetDepth(depth);
            view.Add<TouchArea>();
            const Ref<ScrollView> scroll = view.Add<ScrollView>();
            // One number serves for both directions: "12" is read as "12 12". ReadAttributes
            // passes over it, as the ScrollView is not on the outer object.
            if (const std::string* margin = element.Find("margin"))
                ReadField(ClassOf<ScrollView>(), scroll.Get(), "margin", *margin + " " + *margin, {});
            return view;
        }

        // `own` is the component that the element is named by, if it is.
        void ReadAttributes(const Element& element, SceneObject& object, Component* own) {
            // The color of a text or picture is its own; that of anything else is for what is in it.
            static constexpr std::string_view colored[] = {"label", "icon", "picture", "bar"};
            const bool hasColor = std::ranges::count(colored, element.name) ||
                (own && own->ItsClass().Is(ClassOf<Widget>()) && element.inside.empty());
            for (const auto& [written, said] : element.attributes) {
                // On a row, color="red" thus sets the ink, while on a label it is the label's
                // color.
                const std::string name = written == "color" && !hasColor ? "ink" : written;
                if (element.name == "view" && name == "margin") continue;  // of what is in it
                // The first is for wide screens, the second for narrow ones. One that is not given
                // counts as empty.
                const std::string wide = said[0].value_or(""), narrow = said[1].value_or("");
                element.Try([&] {
                    // MakeView puts the ScrollView on a child called "View", so "list" has to
                    // become "list/View".
                    if (element.name == "scroll" && name == "of") return Link(element, object, "view", wide + "/View");
                    const bool isOwn =
                        own && !PanelAttributes::Knows(object, name) && PanelAttributes::Has(own->ItsClass(), name);
                    if (said[0] && isOwn) Link(element, object, name, wide, own);
                    if (said[0] && !isOwn) PanelAttributes::Set(object, name, wide);
                    // The wide value is set first, as NarrowScreen begins with wide and writes
                    // only on a change. If setting it throws, no change is noted.
                    if (said[0] != said[1]) _changes.push_back({&object, name, wide, narrow});
                });
            }
            const auto active = [&](size_t screen) { return element.there[screen] ? "true" : "false"; };
            if (element.there[0] != element.there[1]) _changes.push_back({&object, "active", active(0), active(1)});
            // The start is as on a wide screen; the change above switches it on or off once the
            // screen is narrow.
            if (!element.there[0]) object.SetActive(false);
        }

        // Neither a widget nor a piece: a list of a component that is there, such as onClick, or one more component.
        void AddComponent(const Element& element, SceneObject& object) {
            const LinkPlace place{&object, &_top, element.file};
            element.Try([&] {
                for (Component* one : object.Components()) {
                    const Class::Field* const field = one->ItsClass().FindField(element.name);
                    if (!field) continue;
                    // Copies are captured, the element included, because the link runs after the
                    // tree of elements is gone.
                    _links.push_back([=] {
                        element.Try([&] { field->type->ReadElement(field->address(one), element.source, place); });
                    });
                    return;
                }
                // No component had such a list, so the name has to be a class that can be made.
                const Class* described = Class::Find(element.name);
                if (!described || !described->make)
                    throw BadValue("there is no widget, piece or component " + element.name);
                // Made now, though its values are read later, so that links of other elements can
                // find it.
                Component* component = &object.Add(*described);
                for (const auto& [name, said] : element.attributes)
                    Link(element, object, name, said[0].value_or(""), component);
                // The children fill fields of the component, and each is read in a Try of its own.
                _links.push_back([=] {
                    for (const pugi::xml_node& child : element.source.children()) {
                        const Class::Field* const field = described->FindField(child.name());
                        if (!field) continue;
                        const auto read = [&] { field->type->ReadElement(field->address(component), child, place); };
                        element.file->Try(child, read);
                    }
                });
            });
        }

        void Link(const Element& element, SceneObject& object, const std::string& name, const std::string& text,
            Component* component = nullptr) {
            // All but the object is captured by copy: the element and the texts are gone when this
            // runs, while the object stands in the scene.
            _links.push_back([=, this, &object] {
                // Without a component the widget is meant, as for the view of a scroll bar; names
                // are then looked up from the top of the panel instead of from the object.
                Component* const owner = component ? component : object.Get<Widget>().Get();
                const LinkPlace place{component ? &object : &_top, &_top, element.file};
                element.Try([&] { ReadField(owner->ItsClass(), owner, name, text, place); });
            });
        }

        // Adds the components in the order in which they are named, so a Slider is there before
        // its TouchArea.
        template <class... T>
        static void Add(SceneObject& object, const Element&) {
            (object.Add<T>(), ...);
        }

        using Make = void (*)(SceneObject& object, const Element& element);
        static const std::map<std::string, Make, std::less<>>& Kinds() {
            // The helpers are static so that the lambdas below can use them without a capture; one
            // with a capture could not become a plain function pointer. Only a sprite can show a
            // picture, hence one is added where back or kind is written.
            static const auto addBack = [](SceneObject& object, const Element& element) {
                if (element.Find("back") || element.Find("kind")) object.Add<Sprite>();
                else object.Add<Widget>();
            };
            // Without a size of its own, a box fills its parent.
            static const auto addBox = [](SceneObject& object, const Element& element) {
                addBack(object, element);
                // Set before the attributes are read, so a written width or height takes the place
                // of Fill.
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
                {"panel", &Add<Panel>},
                {"row",
                    [](SceneObject& object, const Element& element) {
                        addBack(object, element);
                        addStack(object, Direction::Row, {0, 0.5f});
                    }},
                {"column",
                    [](SceneObject& object, const Element& element) {
                        addBack(object, element);
                        addStack(object, Direction::Column, {0, 0});
                    }},
                {"picture", &Add<Sprite>},
                {"icon",
                    [](SceneObject& object, const Element&) {
                        // Has to precede the attributes: SetIcon looks at it to choose among the
                        // icons. The size is a default that a written one replaces.
                        object.Add<Sprite>()->inked = true;
                        PanelAttributes::Set(object, "size", "32");
                    }},
                {"label", &Add<Label>},
                {"button",
                    [](SceneObject& object, const Element&) {
                        object.Add<Sprite>();
                        addStack(object, Direction::Row, {0.5f, 0.5f});
                        object.Add<Button>();
                    }},
                {"toggle",
                    [](SceneObject& object, const Element&) {
                        object.Add<CheckBox>();
                        object.Add<TouchArea>();
                        PanelAttributes::Set(object, "sound", "interface/toggle");
                    }},
                {"slider", &Add<Slider, TouchArea>},
                {"bar", &Add<ProgressBar>},
                {"scroll", &Add<ScrollBar, TouchArea>},
            };
            return kinds;
        }

        SceneObject& _top;
        const DataFile& _file;
        // Filled while building, run once by Run. Each captures `this`, so none may outlive the
        // reader.
        std::vector<std::function<void()>> _links;
        std::vector<NarrowScreen::Change> _changes;
    };

    // Ties the element "panel" to this reader. The reader lives for the one call, which is enough,
    // as Run reads all links before it returns.
    const ObjectReader::Kind panels("panel", [](SceneObject& top, const pugi::xml_node& element, const DataFile& file) {
        PanelReader(top, file).Run(element);
    });
}
