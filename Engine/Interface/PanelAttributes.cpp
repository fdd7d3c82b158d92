#include "PanelAttributes.h"

#include <algorithm>
#include <functional>
#include <map>

#include "Button.h"
#include "ClickSound.h"
#include "Engine/Input/Input.h"
#include "Label.h"
#include "LocalizedText.h"
#include "Pictures.h"
#include "SettingLink.h"
#include "Sprite.h"
#include "Stack.h"
#include "Style.h"
#include "WidgetMotion.h"

namespace {
    float Number(std::string_view text) {
        float number = 0;
        if (!text.empty()) ReadText(text, number);
        return number;
    }

    // How far what stands at the edge of the screen keeps from
    // it. Phones have rounded corners, and hands at their sides.
    float Edge(bool across) { return !Input::IsPhoneLike() ? 24 : across ? 56 : 16; }

    // The anchors of a panel count from the side of the same name, inwards.
    Anchor FromSide(std::string_view text, bool across, float relative, float inwards) {
        if (text.empty()) return Anchor::None();
        return {{}, relative, (text == "edge" ? Edge(across) : Number(text)) * inwards};
    }

    float Share(std::string_view word) {
        if (word == "left" || word == "top") return 0;
        if (word == "right" || word == "bottom") return 1;
        if (word == "middle") return 0.5f;
        throw BadValue("\"" + std::string(word) + "\" is none of left, middle, right, top, bottom");
    }

    void Align(SceneObject& object, std::string_view text) {
        const size_t blank = text.find(' ');
        const Ref<Stack> stack = object.Get<Stack>();
        if (stack)
            stack->align = {
                Share(text.substr(0, blank)), blank == text.npos ? stack->align.y : Share(text.substr(blank + 1))};
        if (const Ref<Label> label = object.Get<Label>()) label->SetAlign(Share(text));
    }

    void Shift(SceneObject& object, float Vector2::*axis, float units) {
        const Ref<Widget> widget = object.Get<Widget>();
        widget->shift.*axis = units;
        object.SetLocalPosition({widget->shift.x, widget->shift.y, 0});
    }

    void SetText(SceneObject& object, std::string_view text) {
        LocalizedText::Check(std::string(text));
        LocalizedText::Write(*object.Get<Label>(), std::string(text));
    }

    void SetPicture(SceneObject& object, const std::string& picture) {
        if (!picture.empty() && !Pictures::Find(picture)) throw BadValue("there is no picture \"" + picture + "\"");
        object.Get<Sprite>()->SetPicture(picture);
    }

    // Of the texts and icons in it.
    void SetInk(SceneObject& object, std::string_view text) {
        if (text.empty()) return object.Get<Widget>()->SetInk({});
        if (const Ref<Button> button = object.Get<Button>()) button->SetInk(Style::ColorOf(text));
        else object.Get<Widget>()->SetInk(Style::ColorOf(text));
    }

    void Set(SceneObject& object, const char* name, std::string_view text) { PanelAttributes::Set(object, name, text); }

    using Setter = std::function<void(SceneObject&, std::string_view)>;
    const std::map<std::string, Setter, std::less<>> setters{
        {"name",
            [](SceneObject& object, std::string_view text) {
                if (!text.empty()) object.SetName(std::string(text));
            }},
        {"active", [](SceneObject& object, std::string_view text) { object.SetActive(text == "true"); }},
        {"left",
            [](SceneObject& object, std::string_view text) {
                object.Get<Widget>()->left = FromSide(text, true, 0, 1);
            }},
        {"right",
            [](SceneObject& object, std::string_view text) {
                object.Get<Widget>()->right = FromSide(text, true, 1, -1);
            }},
        {"top",
            [](SceneObject& object, std::string_view text) {
                object.Get<Widget>()->top = FromSide(text, false, 1, -1);
            }},
        {"bottom",
            [](SceneObject& object, std::string_view text) {
                object.Get<Widget>()->bottom = FromSide(text, false, 0, 1);
            }},
        {"x", [](SceneObject& object, std::string_view text) { Shift(object, &Vector2::x, Number(text)); }},
        {"y", [](SceneObject& object, std::string_view text) { Shift(object, &Vector2::y, -Number(text)); }},
        {"turn",
            [](SceneObject& object, std::string_view text) {
                object.SetLocalRotation(Quaternion::Euler(0, 0, -Number(text)));
            }},
        {"size",
            [](SceneObject& object, std::string_view text) {
                object.Get<Widget>()->SetWidth(Length::Fixed(Number(text)));
                object.Get<Widget>()->SetHeight(Length::Fixed(Number(text)));
            }},
        {"align", &Align},
        {"text", &SetText},
        {"state",
            [](SceneObject& object, std::string_view text) {
                ButtonState state = ButtonState::Normal;
                if (!text.empty()) state = ButtonState(ReadMember(text, MembersOf(state)));
                if (const Ref<Button> button = object.Get<Button>()) button->SetState(state);
            }},
        {"ink", &SetInk},
        {"setting",
            [](SceneObject& object, std::string_view text) {
                if (!text.empty()) object.GetOrAdd<SettingLink>()->SetSetting(std::string(text));
            }},
        {"sound",
            [](SceneObject& object, std::string_view text) { ReadText(text, object.GetOrAdd<ClickSound>()->clip); }},
        {"motion",
            [](SceneObject& object, std::string_view text) {
                object.GetOrAdd<WidgetMotion>()->SetName(std::string(text));
            }},
        {"color",
            [](SceneObject& object, std::string_view text) {
                if (!text.empty()) object.Get<Widget>()->SetColor(Style::ColorOf(text));
            }},
        {"of",
            [](SceneObject& object, std::string_view text) {
                SetPicture(object, (object.Get<Sprite>()->inked ? "icon " : "") + std::string(text));
            }},
        {"back", [](SceneObject& object, std::string_view text) { SetPicture(object, std::string(text)); }},
        {"file",
            [](SceneObject& object, std::string_view text) {
                object.Get<Sprite>()->fits = true;
                SetPicture(object, std::string(text));
            }},
        {"tint", [](SceneObject& object, std::string_view text) { Set(object, "color", text); }},
    };
}

bool PanelAttributes::Has(const Class& described, const std::string& name) {
    return described.FindField(name) ||
        described.FindOperation("Set" + std::string(1, char(std::toupper((unsigned char)name[0]))) + name.substr(1));
}

bool PanelAttributes::Knows(const SceneObject& object, std::string_view name) {
    if (name == "text") return bool(object.Get<Label>());
    if (name == "of" || name == "back" || name == "file") return bool(object.Get<Sprite>());
    return setters.contains(name);
}

void PanelAttributes::Set(SceneObject& object, const std::string& name, std::string_view text) {
    if (Knows(object, name)) {
        setters.find(name)->second(object, text);
    } else {
        const auto& components = object.Components();
        const auto owner =
            std::ranges::find_if(components, [&](const Component* one) { return Has(one->ItsClass(), name); });
        if (owner == components.end()) throw BadValue("a " + object.Name() + " has no \"" + name + "\"");
        ReadField((*owner)->ItsClass(), *owner, name, text, {&object, object.Root().Get()});
    }
    if (const Ref<Widget> widget = object.Get<Widget>()) widget->Resize();
}
