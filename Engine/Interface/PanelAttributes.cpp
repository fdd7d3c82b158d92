/*
 * Turns a written attribute into a change of a widget. Set looks for the name in a table of short
 * forms first and otherwise reads the text into a field of the first component that has it. After
 * either way the widget is resized. The setters run again when a screen turns narrow or wide, so
 * they replace earlier values instead of adding to them, and they take empty texts too.
 */
#include "PanelAttributes.h"

#include <algorithm>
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
        // An empty text lets go of the side, so that an anchor given for one width of the screen
        // can be taken back for the other.
        if (text.empty()) return Anchor::None();
        // Relative places count from the left and from the bottom. On the right and at the top,
        // inwards is therefore negative: right="20" gives 1 and -20, which is 20 units before the
        // right edge.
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
        if (const Ref<Stack> stack = object.Get<Stack>()) {
            const float x = Share(text.substr(0, blank));
            // One word sets only the place across and keeps the other: "left" on a row with {0,
            // 0.5} leaves 0.5, while "left top" gives {0, 0}.
            const float y = blank == text.npos ? stack->align.y : Share(text.substr(blank + 1));
            stack->align = {x, y};
        }
        // A label takes the text as a single word, so two words fail here.
        if (const Ref<Label> label = object.Get<Label>()) label->SetAlign(Share(text));
    }

    void Shift(SceneObject& object, float Vector2::*axis, float units) {
        const Ref<Widget> widget = object.Get<Widget>();
        widget->shift.*axis = units;
        // The position is written from the whole shift, so setting x keeps a y that was set
        // before.
        object.SetLocalPosition({widget->shift.x, widget->shift.y, 0});
    }

    void SetText(SceneObject& object, std::string_view text) {
        // Checked before anything is written, so a wrong key leaves the label with its old text.
        LocalizedText::Check(std::string(text));
        LocalizedText::Write(*object.Get<Label>(), std::string(text));
    }

    void SetPicture(SceneObject& object, const std::string& picture) {
        // An empty name is let through and reaches the sprite; an unknown one fails before the
        // sprite is touched.
        if (!picture.empty() && !Pictures::Find(picture)) throw BadValue("there is no picture \"" + picture + "\"");
        object.Get<Sprite>()->SetPicture(picture);
    }

    // Of the texts and icons in it.
    void SetInk(SceneObject& object, std::string_view text) {
        if (text.empty()) return object.Get<Widget>()->SetInk({});
        if (const Ref<Button> button = object.Get<Button>()) button->SetInk(Style::ColorOf(text));
        else object.Get<Widget>()->SetInk(Style::ColorOf(text));
    }

    void SetName(SceneObject& object, std::string_view text) {
        // An empty text leaves the name that the object was made with.
        if (!text.empty()) object.SetName(std::string(text));
    }
    void SetActive(SceneObject& object, std::string_view text) { object.SetActive(text == "true"); }

    void SetLeft(SceneObject& object, std::string_view text) {
        object.Get<Widget>()->left = FromSide(text, true, 0, 1);
    }
    void SetRight(SceneObject& object, std::string_view text) {
        object.Get<Widget>()->right = FromSide(text, true, 1, -1);
    }
    void SetTop(SceneObject& object, std::string_view text) {
        object.Get<Widget>()->top = FromSide(text, false, 1, -1);
    }
    void SetBottom(SceneObject& object, std::string_view text) {
        object.Get<Widget>()->bottom = FromSide(text, false, 0, 1);
    }
    void ShiftRight(SceneObject& object, std::string_view text) { Shift(object, &Vector2::x, Number(text)); }
    // Files count downwards and the scene upwards, so y="10" is stored as -10.
    void ShiftDown(SceneObject& object, std::string_view text) { Shift(object, &Vector2::y, -Number(text)); }
    void Turn(SceneObject& object, std::string_view text) {
        object.SetLocalRotation(Quaternion::Euler(0, 0, -Number(text)));
    }
    void SetSize(SceneObject& object, std::string_view text) {
        // One number for both sides, always as a fixed length: size="32" is the same as a width
        // and a height of "32".
        object.Get<Widget>()->SetWidth(Length::Fixed(Number(text)));
        object.Get<Widget>()->SetHeight(Length::Fixed(Number(text)));
    }

    void SetState(SceneObject& object, std::string_view text) {
        ButtonState state = ButtonState::Normal;
        // Without a text the button goes back to Normal, which is how a state given for one width
        // of the screen ends.
        if (!text.empty()) state = ButtonState(ReadMember(text, MembersOf(state)));
        if (const Ref<Button> button = object.Get<Button>()) button->SetState(state);
    }
    void SetSetting(SceneObject& object, std::string_view text) {
        if (!text.empty()) object.GetOrAdd<SettingLink>()->SetSetting(std::string(text));
    }
    // One ClickSound for each object: a sound that is written later replaces the one set as a
    // default.
    void SetSound(SceneObject& object, std::string_view text) { ReadText(text, object.GetOrAdd<ClickSound>()->clip); }
    void SetMotion(SceneObject& object, std::string_view text) {
        object.GetOrAdd<WidgetMotion>()->SetName(std::string(text));
    }

    void SetColor(SceneObject& object, std::string_view text) {
        if (!text.empty()) object.Get<Widget>()->SetColor(Style::ColorOf(text));
    }
    // Goes through Set once more and ends in SetColor, as "color" is in the table as well.
    void SetTint(SceneObject& object, std::string_view text) { PanelAttributes::Set(object, "color", text); }
    void SetIcon(SceneObject& object, std::string_view text) {
        // An inked sprite looks among the icons: "gear" becomes "icon gear". The flag has to be
        // set before this attribute is read.
        SetPicture(object, (object.Get<Sprite>()->inked ? "icon " : "") + std::string(text));
    }
    void SetBack(SceneObject& object, std::string_view text) { SetPicture(object, std::string(text)); }
    void SetFile(SceneObject& object, std::string_view text) {
        // Set before the picture, and it stays set when another picture follows.
        object.Get<Sprite>()->fits = true;
        SetPicture(object, std::string(text));
    }

    using Setter = void (*)(SceneObject& object, std::string_view text);
    // clang-format off
    const std::map<std::string, Setter, std::less<>> setters{
        {"name", &SetName}, {"active", &SetActive},
        {"left", &SetLeft}, {"right", &SetRight}, {"top", &SetTop}, {"bottom", &SetBottom},
        {"x", &ShiftRight}, {"y", &ShiftDown}, {"turn", &Turn}, {"size", &SetSize}, {"align", &Align},
        {"text", &SetText}, {"ink", &SetInk}, {"color", &SetColor}, {"tint", &SetTint},
        {"of", &SetIcon}, {"back", &SetBack}, {"file", &SetFile},
        {"state", &SetState}, {"setting", &SetSetting}, {"sound", &SetSound}, {"motion", &SetMotion},
    };
    // clang-format on
}

bool PanelAttributes::Has(const Class& described, const std::string& name) {
    if (described.FindField(name)) return true;
    // The setter is found by its name: "color" asks for "SetColor". The cast is needed because
    // toupper is undefined for negative characters.
    return described.FindOperation("Set" + std::string(1, char(std::toupper((unsigned char)name[0]))) + name.substr(1));
}

bool PanelAttributes::Knows(const SceneObject& object, std::string_view name) {
    // Setters for texts and pictures use the label or sprite without asking whether it is there,
    // so their names count only where it is. Elsewhere the name may still be a field of another
    // component.
    if (name == "text") return bool(object.Get<Label>());
    if (name == "of" || name == "back" || name == "file") return bool(object.Get<Sprite>());
    return setters.contains(name);
}

void PanelAttributes::Set(SceneObject& object, const std::string& name, std::string_view text) {
    // The table comes before the fields, since some names are both: "left" is a field of the
    // widget too, but "edge" makes sense only to the setter.
    if (Knows(object, name)) {
        setters.find(name)->second(object, text);
    } else {
        const auto& components = object.Components();
        const auto hasIt = [&](const Component* one) { return Has(one->ItsClass(), name); };
        // Where two components have the name, the first in the object's order gets the value.
        const auto owner = std::ranges::find_if(components, hasIt);
        if (owner == components.end()) throw BadValue("a " + object.Name() + " has no \"" + name + "\"");
        ReadField((*owner)->ItsClass(), *owner, name, text, {&object, object.Root().Get()});
    }
    // Whatever was set may change how large the widget wants to be, so each change asks for a new
    // layout.
    if (const Ref<Widget> widget = object.Get<Widget>()) widget->Resize();
}
