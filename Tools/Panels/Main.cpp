// Panels [--phone] [WORD...]: draws panels as the game shows them, and lays them on sheets below build/panels.
// Each panel has two lines of pictures, one for each language: 16:9, 4:3, 20:9, 16:10 and 3:2, at half their size.
#include <algorithm>
#include <filesystem>
#include <future>
#include <iostream>
#include <map>

#include "Engine/Content/Resources.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Log/Log.h"
#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "Folders.h"
#include "PanelFaults.h"
#include "PanelSample.h"
#include "Sheet.h"

namespace {
    const std::string folder = "build/panels";
    // Every shape must keep the height of the first, because LayOut spaces all lines of pictures
    // by shapes[0].second. Their order is also the order of the columns on a sheet.
    constexpr std::pair<int, int> shapes[] = {{1280, 720}, {960, 720}, {1600, 720}, {1152, 720}, {1080, 720}};
    constexpr int Gap = 16, NameHeight = 40, OnASheet = 2;

    // Runs frames until the callback has handed over a picture, so the window has to be open. The
    // callback may write to the local texture because the loop doesn't end before it is filled.
    Texture Catch() {
        Texture caught;
        Window::Catch([&caught](const Texture& picture) { caught = picture; });
        while (!caught) Frame::Run(0.01);
        return caught;
    }

    // The scene without what it has on the screen.
    Texture PictureOf(const std::string& scene) {
        Scenes::Load(scene);
        for (int i = 0; i < 3; i++) Frame::Run(0.02);
        // Destroying one panel can take others below it along, so each is checked again before its
        // turn.
        for (const Ref<Panel>& panel : Scenes::FindAll<Panel>())
            if (panel) panel->Object()->DestroyNow();
        for (int i = 0; i < 40; i++) Frame::Run(0.05);
        Catch();  // the first one after the start has no map yet
        return Catch();
    }

    // A panel of its own, filled by the picture and deep enough at -1000 to stay behind what the
    // sample shows.
    void PutBehind(const Texture& picture) {
        const Ref<SceneObject> object = SceneObject::Make("Behind");
        object->Add<Panel>()->SetDepth(-1000);
        const Ref<TextureWidget> shown = SceneObject::Make("Picture", object)->Add<TextureWidget>();
        shown->SetWidth(Length::Fill());
        shown->SetHeight(Length::Fill());
        shown->SetTexture(picture);
    }

    // Clears the scene, so it may only be called when the panels themselves have been caught. The
    // picture has the full size of the window; LayOut puts it on the sheet with NameHeight.
    Texture PictureOfName(const std::string& name) {
        Scenes::Clear(DestructionCause::Play);
        for (int i = 0; i < 10; i++) Frame::Run(0.05);  // until the panel before has faded
        const Ref<SceneObject> panel = SceneObject::Make("Name");
        panel->Add<Panel>();
        const Ref<Label> label = SceneObject::Make("Label", panel)->Add<Label>();
        label->SetRole("title");
        label->SetText(name);
        label->left = {{}, 0, 0};
        label->top = {{}, 1, -4};
        return Catch();
    }

    // All pictures of a panel: for each shape one in each language.
    struct Row {
        PanelSample sample;
        Texture name;
        std::vector<Texture> pictures;
    };

    // Fills the rows in place. Pictures are added shape by shape and within a shape language by
    // language, and LayOut reads them back in just that order.
    void Draw(std::vector<Row>& rows) {
        // A first showing sorts out the panels with nothing to see, so that the result of Show can
        // be ignored further down.
        std::erase_if(rows, [](const Row& row) { return !row.sample.Show(); });
        for (const auto& [width, height] : shapes) {
            Window::SetSize(width, height);
            // Made anew for each shape, as a picture of a scene fits only the window size it was
            // caught at. Within a shape, panels with the same scene share one picture.
            std::map<std::string, Texture> scenes;
            // All scenes are caught before the first panel is shown, because loading a scene would
            // replace the panel.
            for (Row& row : rows)
                if (Texture& scene = scenes[row.sample.Scene()]; !scene) scene = PictureOf(row.sample.Scene());
            for (const std::string& language : Localization::Languages()) {
                Localization::SetLanguage(language);
                for (Row& row : rows) {
                    // Shown again for each language and shape, since texts are translated and laid
                    // out while a panel opens.
                    row.sample.Show();
                    const std::string where = row.sample.Name() + ", " + language + ", ";
                    for (const std::string& fault : PanelFaults::Find())
                        std::cout << where << width << "x" << height << ": " << fault << "\n";
                    // Comes after the search for faults, which so sees the panel without this
                    // backdrop.
                    PutBehind(scenes[row.sample.Scene()]);
                    row.pictures.push_back(HalfOf(Catch()));
                }
            }
        }
        for (Row& row : rows) row.name = PictureOfName(row.sample.Name());
    }

    // With two languages a line takes 720 / 2 + 16 = 376 pixels and a panel 40 + 2 * 376 = 792.
    // The five shapes need 16 + 656 + 496 + 816 + 592 + 556 = 3132 across, so a sheet of two
    // panels is 3132 x 1584.
    void LayOut(const std::vector<Row>& rows) {
        constexpr int line = shapes[0].second / 2 + Gap;
        const int languages = int(Localization::Languages().size());
        const int height = NameHeight + languages * line;
        int width = Gap;
        for (const auto& shape : shapes) width += shape.first / 2 + Gap;

        std::vector<std::future<void>> written;
        // Five rows give the sheets 1 to 3, the last one with a single panel.
        for (size_t first = 0; first < rows.size(); first += OnASheet) {
            const size_t end = std::min(rows.size(), first + OnASheet);
            const std::string file = folder + "/" + std::to_string(first / OnASheet + 1) + ".png";
            std::cout << file << ":";
            for (size_t i = first; i < end; i++) std::cout << (i > first ? ", " : " ") << rows[i].sample.Name();
            std::cout << "\n";
            // Each sheet is written on a thread of its own. What changes from turn to turn is
            // captured by value; only the rows are shared, and they are just read.
            written.push_back(std::async(std::launch::async, [&rows, first, end, file, width, height, languages] {
                Sheet sheet(width, int(end - first) * height);
                for (size_t i = first; i < end; i++) {
                    const int top = int(i - first) * height;
                    sheet.Put(rows[i].name, Gap, top, NameHeight);
                    auto picture = rows[i].pictures.begin();
                    for (int x = Gap; const auto& shape : shapes) {
                        for (int language = 0; language < languages; language++)
                            sheet.Put(*picture++, x, top + NameHeight + language * line);
                        x += shape.first / 2 + Gap;
                    }
                }
                sheet.Write(file);
            }));
        }
        // Waits for every sheet while the rows still exist, and throws here what went wrong on a
        // thread. Without it main could end the process with sheets half written.
        for (std::future<void>& one : written) one.get();
    }
}

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    // std::erase answers how many words it took out, so the flag is on if "--phone" was given, and
    // it no longer counts as a part of a name.
    Input::SetPhoneLike(std::erase(words, "--phone"));
    // PanelSample::All looks for layouts in these folders, so they are added before it is called.
    Resources::AddFolder(ASSETS);
    Resources::AddFolder(BUILT_CONTENT);
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    Files::SetFolder(folder + "/data");
    Log::SetShown(false);

    std::vector<Row> rows;
    for (const PanelSample& sample : PanelSample::All()) {
        // Any part of the name will do, with upper and lower case told apart: "Bank" finds
        // "UI/Menu/Panel_Bank" and also its windows. Without words all panels are drawn.
        const auto isOfIt = [&](const std::string& word) { return sample.Name().find(word) != std::string::npos; };
        if (words.empty() || std::ranges::any_of(words, isOfIt)) rows.push_back({sample});
    }
    if (rows.empty()) {
        std::cerr << "No panel has such a name.\n";
        return 1;
    }

    Window::Open("Panels", 1280, 720);
    Window::LimitPictures(0.001);  // only those that are caught
    Draw(rows);
    LayOut(rows);
    // std::_Exit flushes no streams, so faults still in the buffer would be lost.
    std::cout.flush();
    std::_Exit(0);  // at once: what libraries still hold need not be taken apart
}
