/*
 * Bodies of the developers' helpers. mrTolvan does its whole search once, when it is activated;
 * the others work in each frame, and those that move, turn or fade scale their step by the frame's
 * time, so the pace doesn't hang on the frame rate.
 */
#include "TestAids.h"

#include "Engine/Content/Resources.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Input/Input.h"

void mrTolvan::OnActivated() {
    constexpr size_t shown = 10;
    const std::string wanted = findText.empty() ? addText + "\n" : findText;
    std::string text = Resources::ReadFile(Resources::Find("Texts/interface", ".csv"));
    std::vector<std::string> pieces;
    // The wanted text is never empty, as it has at least the line break, so each round erases
    // something and the loop ends.
    for (size_t at; (at = text.find(wanted)) != text.npos; text.erase(0, at + wanted.size()))
        pieces.push_back(text.substr(0, at));
    Log::Information(pieces.empty() ? "The text isn't there" : "The text is there");
    // What follows the last find is a piece too, so the number logged is that of the finds plus
    // one.
    pieces.push_back(text);
    Log::Information(std::to_string(pieces.size()));
    for (const std::string& piece : pieces)
        Log::Information(piece.substr(piece.size() - std::min(piece.size(), shown)));
}

// 1 for the first key, -1 for the other one.
static float Held(Key one, Key other) { return float(Input::IsHeld(one)) - float(Input::IsHeld(other)); }

void StarshipControl::OnFrame() {
    // W and S held together cancel out, as do D and A.
    const Vector3 way = Object()->Forward() * Held(Key::W, Key::S) + Object()->Right() * Held(Key::D, Key::A);
    Object()->SetPosition(Object()->Position() + way * speed * Time::Delta());
}

void Test_rotate::OnFrame() {
    const float angle = 50 * Time::Delta();  // degrees
    const float up = Held(Key::UpArrow, Key::DownArrow), aside = Held(Key::LeftArrow, Key::RightArrow);
    Object()->SetRotation(Quaternion::Euler(up * angle, aside * angle, 0) * Object()->Rotation());
}

void Temp_label::OnFrame() {
    StoredSettings& stored = StoredSettings::Protected();
    std::string text;
    for (const std::string name : {"OfferHistory", "OfferState", "OfferLimit", "OfferStart"}) {
        // OfferLimit is stored as a number, the others as text, so it is read by another default.
        const std::string value = name == "OfferLimit" ? std::to_string(stored.Get(name, 0)) : stored.Get(name, "");
        text += (text.empty() ? "" : "\n") + name + ": " + (stored.Has(name) ? value : "There is no " + name);
    }
    Object()->Get<Label>()->SetText(text);
}

void VfxTesting::OnFrame() {
    if (Input::WentDown(Key::V)) {
        timer = 1;
        anm->Play("shoot");
        gm->Get<Particles>()->Play();
    }
    // Runs after the key check, so with a frame of 0.02 seconds the first value the material gets
    // is 0.96.
    timer = timer > 0 ? timer - 2 * Time::Delta() : 0;
    mat.SetFloat("_VfxValue", timer);
}
