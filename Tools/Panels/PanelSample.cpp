#include "PanelSample.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>

#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/NarrowScreen.h"
#include "Engine/Time/Frame.h"
#include "MenuController.h"
#include "PanelTables.h"
#include "ServerCopy.h"
#include "UserData.h"

// ---------------------------------------------------------------- what panels are shown with

namespace {
    struct Contents {
        std::vector<Value> parameters;             // of a menu
        std::map<std::string, std::string> texts;  // that the game writes, by the names of their labels
        std::function<void()> fill;                // for all else, once it is open
        std::set<std::string> without;             // components that would begin more than a panel
        std::string scene = "GaragePlayer";        // behind it
    };

    // What the game writes into labels of these names, wherever they are.
    const std::map<std::string, std::string> commonTexts{
        {"toast text", "@notice.controls"},
        {"update text", "New hats for everybody, and the crane no longer drops its crates."},
        {"update version", "1.0.220"},
    };

    // By the panel's path, with the name of its window behind it. What has no line is shown as it opens.
    const std::map<std::string, Contents>& Samples() {
        static const std::map<std::string, Contents> samples{
            {"Interface/battle", {.scene = "Harbor"}},
            {"Interface/battle-phone", {.scene = "Harbor"}},
            {"Interface/finish", {.scene = "Harbor"}},
            {"Interface/playground", {.scene = "Harbor"}},
            {"Interface/privacy", {.scene = "Harbor"}},
            {"Interface/start", {.texts = {{"story", "@0771"}, {"player id", "1284407"}, {"version", "1.0.214"}},
                                    .without = {"GameStartController", "LoadingProgressBar"},
                                    .scene = "Harbor"}},
            {"Interface/start no internet", {.fill = [] { Scenes::Find("bar")->SetActive(false); }}},
        };
        return samples;
    }

    // Who plays, and what he has.
    void BeginPlayer() {
        LoadPanelTables();
        ServerCopy::PretendLoaded();
        UserData::Name = "Juniper";
        UserData::Level = 17;
        UserData::Score = 620;
        UserData::Coins = 2480;
        UserData::Energy = 135;
    }
}

// ---------------------------------------------------------------- how they are shown

static const Contents& ContentsOf(const std::string& name) {
    static const Contents none;
    const auto found = Samples().find(name);
    return found == Samples().end() ? none : found->second;
}

std::string PanelSample::Scene() const { return ContentsOf(path).scene; }

// Comes up later, with something to read.
static bool IsWindow(const Widget& widget) {
    const Panel* const panel = dynamic_cast<const Panel*>(&widget);
    if (panel && panel->scrim > 0) return true;
    for (const Ref<NarrowScreen>& screen : widget.Object()->GetAllAbove<NarrowScreen>())
        if (std::ranges::count(screen->changes, widget.Object(), &NarrowScreen::Change::object)) return false;
    return !widget.Object()->OwnActive() && std::ranges::any_of(widget.Object()->GetAllBelow<Label>(), [&](const auto& label) {
        return panel || label->Text().size() > 3;  // one character stands in for what code will write
    });
}

std::vector<PanelSample> PanelSample::All() {
    // What the widgets of panels open themselves.
    static const std::set<std::string> ofWidgets{"Interface/drop-down", "Interface/tooltip"};
    std::vector<PanelSample> all;
    for (const char* const folder : {"UI", "Interface"})
        for (const std::string& path : Resources::All(folder, ".xml")) {
            if (std::string(DataFile(Resources::Find(path, ".xml"), path).Top().name()) != "panel" || ofWidgets.contains(path)) continue;
            all.push_back({path});
            const Template source(path);
            for (const Ref<Widget>& widget : source.Top()->GetAllBelow<Widget>())
                if (widget->Object() != source.Top() && IsWindow(*widget)) all.push_back({path, widget->Object()->Name()});
        }
    return all;
}

static Ref<SceneObject> Open(const std::string& path, const Contents& contents) {
    constexpr std::string_view menus = MenuData::DEFAULT_PATH;
    for (const auto& [type, menu] : MenuData::MENU_PARAMETERS())
        if (path == std::string(menus) + menu.TemplateName) {
            const Ref<MenuController> controller = SceneObject::Make("Menus")->Add<MenuController>();
            MenuEvents::OpenMenuEvent(type, contents.parameters);
            return controller->OpenedMenuCount() ? controller->GetOpenedMenus()[0]->Object() : controller->Object();
        }
    At place;
    place.prepare = [&](SceneObject& panel) {
        for (const Ref<Component>& component : panel.GetAllBelow<Component>())
            if (contents.without.contains(component->ItsClass().name)) component->DestroyNow();
    };
    return Copy(path, place);
}

static void ComeToRest() {
    for (int i = 0; i < 20; i++) Frame::Run(0.05);
}

static void Fill(const SceneObject& panel, const Contents& contents) {
    for (const Ref<Label>& label : panel.GetAllBelow<Label>())
        for (const auto& texts : {commonTexts, contents.texts})
            if (const auto text = texts.find(label->Object()->Name()); text != texts.end()) LocalizedText::Write(*label, text->second);
    if (contents.fill) contents.fill();
}

void PanelSample::Show() const {
    Scenes::Clear(DestructionCause::Play);
    BeginPlayer();
    const Contents& contents = ContentsOf(path);
    const Ref<SceneObject> panel = Open(path, contents);
    ComeToRest();
    if (!panel) return;
    Fill(*panel, contents);
    if (!window.empty()) {
        for (const Ref<Widget>& hidden : panel->GetAllBelow<Widget>())
            if (hidden->Object()->Name() == window)
                for (Ref<SceneObject> object = hidden->Object(); object != panel; object = object->Parent()) object->SetActive(true);
        Fill(*panel, ContentsOf(Name()));
    }
    ComeToRest();
}
