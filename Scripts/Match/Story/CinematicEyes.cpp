/*
 * Moves two bars over the screen by one height: 0 is open, _cinematic frames a scene, and Closed
 * covers everything. The public methods set what is visible and then leave the way there to a
 * single routine, which also puts the whole object to sleep when the bars are gone.
 */
#include "CinematicEyes.h"

static constexpr float ofBars = 1 / 3.f, ofEyes = 1.5f;  // seconds

Ref<CinematicEyes> CinematicEyes::Instance() {
    const Ref<SceneObject> screen = _instance ? nullptr : Scenes::Find("UI Root");
    // OnCreated of the copy fills _instance, which is returned below.
    if (screen) Copy("UI/CinematicEyes", At(screen));
    return _instance;
}

void CinematicEyes::OnCreated() {
    _instance = this;
    Show(0);
    Object()->SetActive(false);
}

// No line of light is left between them.
float CinematicEyes::Closed() const { return _up->ItsRoot().Size().y / 2 + 2; }

void CinematicEyes::SetState(bool on) {
    if (on) Object()->SetActive(true);
    _skip->SetActive(on);
    MoveTo(on ? _cinematic : 0, ofBars);
}
void CinematicEyes::CloseEyes() {
    Object()->SetActive(true);
    _skip->SetActive(false);
    Say("");
    MoveTo(Closed(), ofEyes);
}
void CinematicEyes::StayClosed() {
    Object()->SetActive(true);
    _skip->SetActive(false);
    Show(Closed());
}
void CinematicEyes::OpenEyes() {
    // Sets the height to closed first, because Move begins from the present one.
    StayClosed();
    _skip->SetActive(true);
    MoveTo(_cinematic, ofEyes);
}
void CinematicEyes::Say(const std::string& text) {
    _line->SetText(text);
    _line->Object()->SetActive(false);  // each line comes in by itself
    _line->Object()->SetActive(!text.empty());
}

// From wherever they are: a scene may be skipped as it begins.
void CinematicEyes::MoveTo(float height, float seconds) {
    // Two moves at once would both set the height in each frame.
    _moving.Stop();
    _moving = Start(Move(height, seconds));
}
Routine CinematicEyes::Move(float height, float seconds) {
    const float from = _height;
    for (float share = 0; share < 1;) {
        // Capped at 1, so the last step lands exactly on the wanted height, however long the frame
        // was.
        share = std::min(1.f, share + Time::Delta() / seconds);
        Show(from + (height - from) * share);
        co_await NextFrame();
    }
    if (height > 0) co_return;
    Say("");
    Object()->SetActive(false);
}
void CinematicEyes::Show(float height) {
    _height = height;
    // The bars get whole units, while _height keeps the fraction for the next move.
    for (const Ref<Widget>& bar : {_up, _down}) bar->SetHeight(Length::Fixed(std::round(height)));
}
