/*
 * Ends each question in a later frame with the text of one setting; what the request says plays no
 * part.
 */
#include "Consent.h"

#include "Engine/Program/Setting.h"
#include "Engine/Time/Frame.h"

static const Setting<bool> required("ConsentRequired", false);
static const Setting<std::string> mistake("ConsentError", "");  // that every question ends with

static void Answer(Callback<const std::string&> callback) {
    // The setting is read when the callback runs, not when the question is put.
    Frame::Later([callback] { callback(mistake); });
}
void Consent::Update(const Request&, Callback<const std::string&> callback) { Answer(callback); }
void Consent::ShowFormIfRequired(Callback<const std::string&> dismissed) { Answer(dismissed); }
void Consent::ShowOptions(Callback<const std::string&> dismissed) { Answer(dismissed); }
bool Consent::AreOptionsRequired() { return required; }
