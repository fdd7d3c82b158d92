/*
 * Finds out which panels and windows the game has, and brings any one of them up as a player would
 * see it. All reads the layout files and adds windows that only the rows know. Show clears the
 * scene, sets up player and match, opens the panel, fills it from its row, and then calls or
 * switches on the window. Frames run after each opening, because panels need time to settle before
 * they are changed or caught.
 */
#include "PanelSample.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "Battle.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/NarrowScreen.h"
#include "Engine/Time/Frame.h"
#include "MenuController.h"
#include "ObjectTrees.h"
#include "PanelContents.h"
#include "PanelPlayer.h"

// A name without a row gets empty contents. It is looked up with find, since operator[] would add
// a row, and Show asks whether one exists.
static const PanelContents& ContentsOf(const std::string& name) {
    static const PanelContents none;
    const auto found = PanelRows::All().find(name);
    return found == PanelRows::All().end() ? none : found->second;
}

// Goes by the path, so a window has the scene of its panel.
std::string PanelSample::Scene() const { return ContentsOf(path).scene; }

// Comes up later, over the rest: a layer or something with a frame of its own.
static bool IsWindow(const Widget& widget) {
    const Panel* const panel = dynamic_cast<const Panel*>(&widget);
    const Sprite* const sprite = dynamic_cast<const Sprite*>(&widget);
    if (panel && panel->scrim > 0) return true;
    // A window has to be switched off in the layout and be a panel or a sprite with a picture.
    if (widget.Object()->OwnActive() || !(panel || (sprite && !sprite->Picture().empty()))) return false;
    // What NarrowScreen changes is switched off for the shape of the screen, not until something
    // happens.
    for (const Ref<NarrowScreen>& screen : widget.Object()->GetAllAbove<NarrowScreen>())
        if (std::ranges::count(screen->changes, widget.Object(), &NarrowScreen::Change::object)) return false;
    // For a panel any label is enough. For a sprite, size counts bytes, and a single character may
    // take three of them in UTF-8.
    return std::ranges::any_of(widget.Object()->GetAllBelow<Label>(), [&](const auto& label) {
        return panel || label->Text().size() > 3;  // one character stands in for what code will write
    });
}

std::vector<PanelSample> PanelSample::All() {
    // What the widgets of panels open themselves.
    static const std::set<std::string> ofWidgets{"Interface/drop-down", "Interface/tooltip"};
    std::vector<PanelSample> all;
    for (const char* const folder : {"UI", "Interface"})
        for (const std::string& path : Resources::All(folder, ".xml")) {
            const std::string kind = DataFile(Resources::Find(path, ".xml"), path).Top().name();
            if (kind != "panel" || ofWidgets.contains(path)) continue;
            all.push_back({path});
            const Template source(path);
            for (const Ref<Widget>& widget : source.Top()->GetAllBelow<Widget>()) {
                const Ref<SceneObject> object = widget->Object();
                // The top object is the panel itself, which already has its entry.
                if (object != source.Top() && IsWindow(*widget)) all.push_back({path, object->Name()});
            }
            // Adds windows that IsWindow can't recognise: the row "UI/Menu/Panel_Chat line" gives
            // the path "UI/Menu/Panel_Chat" with the window "line". The space in the comparison
            // keeps out panels whose path merely begins alike.
            for (const auto& [name, contents] : PanelRows::All()) {
                const bool isKnown = std::ranges::count(all, name, &PanelSample::Name);
                if (name.starts_with(path + " ") && !isKnown) all.push_back({path, name.substr(path.size() + 1)});
            }
        }
    return all;
}

// Works on a copy, so the row keeps its "@" texts and can be translated again for the next
// language.
static std::vector<Value> Localized(std::vector<Value> values) {
    for (Value& value : values)
        if (const std::string text = value.Text(); text.starts_with('@')) value = Localization::Text(text.substr(1));
    return values;
}

static void ComeToRest() {
    // 20 steps of 0.05 make 1 second of game time.
    for (int i = 0; i < 20; i++) Frame::Run(0.05);
}

// Menus open by an event, which needs a MenuController to be there first. Panels bound to a scene
// are found in it by the name of their file, "builder" for "Interface/builder", and all others are
// copied from their layout.
static Ref<SceneObject> Open(const std::string& path, const PanelContents& contents) {
    if (constexpr std::string_view menus = MenuData::DEFAULT_PATH; path.starts_with(menus)) {
        const Ref<MenuController> controller = SceneObject::Make("Menus")->Add<MenuController>();
        if (contents.call) contents.call();
        else MenuEvents::OpenMenuEvent(path.substr(menus.size()), Localized(contents.parameters));
        // If no menu came up, the controller's own object stands in, and Show then finds out
        // whether it has anything to see.
        return controller->OpenedMenuCount() ? controller->GetOpenedMenus()[0]->Object() : controller->Object();
    }
    if (contents.needsScene) {
        Scenes::Load(contents.scene);
        ComeToRest();
        return Scenes::Find(std::filesystem::path(path).stem().string());
    }
    At place;
    // Given to Copy as preparation, so that the unwanted components are gone before they can
    // begin.
    place.prepare = [&](SceneObject& panel) {
        for (const Ref<Component>& component : panel.GetAllBelow<Component>())
            if (contents.without.contains(component->ItsClass().name)) component->DestroyNow();
    };
    return Copy(path, place);
}

static void Fill(const SceneObject& panel, const PanelContents& contents) {
    if (!contents.picture.empty()) PutPicture(panel, contents.picture);
    for (const Ref<Widget>& widget : panel.GetAllBelow<Widget>()) {
        const Ref<SceneObject> object = widget->Object();
        if (contents.shown.contains(object->Name())) object->SetActive(true);
        // Comes second, so a name in both sets ends up hidden.
        if (contents.hidden.contains(object->Name())) object->SetActive(false);
        const auto text = contents.texts.find(object->Name());
        if (text == contents.texts.end()) continue;
        if (Label* const label = dynamic_cast<Label*>(widget.Get())) LocalizedText::Write(*label, text->second);
        if (ProgressBar* const bar = dynamic_cast<ProgressBar*>(widget.Get()))
            bar->SetValue(Value(text->second).As<float>());
    }
}

// The object must be the top or lie below it, as the loop climbs until it gets there. Everything
// between is switched on too, because a parent that is off hides its children.
static void SwitchOn(Ref<SceneObject> object, const Ref<SceneObject>& top) {
    for (; object != top; object = object->Parent()) object->SetActive(true);
    top->SetActive(true);
}

bool PanelSample::Show() const {
    Scenes::Clear(DestructionCause::Play);
    BeginPanelPlayer();
    // The mode comes from the window's own row, unlike the scene and the way of opening, which
    // come from the row of the panel.
    Battle::Begin(ContentsOf(Name()).mode);
    const PanelContents& contents = ContentsOf(path);
    Ref<SceneObject> panel;
    // If the opening fails, the panel stays empty and the answer is false.
    Guard("opening " + path, [&] { panel = Open(path, contents); });
    ComeToRest();
    if (!panel) return false;
    // Or it would take back what is shown from here on.
    if (const Ref<MenuBase> menu = panel->Get<MenuBase>()) menu->SetEnabled(false);
    SwitchOn(panel, panel);  // small windows wait until they are called
    Fill(*panel, contents);
    if (!window.empty()) {
        // A row with the full name wins; otherwise one with only the window's name serves every
        // panel that has such a window.
        const PanelContents& itsContents = ContentsOf(PanelRows::All().contains(Name()) ? Name() : window);
        if (itsContents.call) itsContents.call();
        else if (const Ref<SceneObject> hidden = ObjectTrees::FindTransform(panel, window)) SwitchOn(hidden, panel);
        // After the panel's contents, so where both name a widget the window's have the last word.
        Fill(*panel, itsContents);
    }
    ComeToRest();
    // Widgets that are switched off are left out. A text or a picture among the rest is enough.
    return std::ranges::any_of(panel->GetAllBelow<Widget>(Switched::LeftOut), [](const Ref<Widget>& widget) {
        const Label* const label = dynamic_cast<Label*>(widget.Get());
        const Sprite* const sprite = dynamic_cast<Sprite*>(widget.Get());
        return (label && !label->Text().empty()) || (sprite && !sprite->Picture().empty());
    });
}
