/*
 * Fetches a picture by its address and draws it fitted into the widget. Show looks among the
 * loaded ones first and otherwise starts Load, which keeps a success for later calls and hides the
 * frame on failure.
 */
#include "WebPicture.h"

#include "Engine/Interface/Brush.h"
#include "Engine/Network/Http.h"

void WebPicture::Show(const std::string& address) {
    // A load for an earlier address would otherwise finish later and replace the new picture.
    StopAll();
    const auto found = _loaded.find(address);
    _texture = found == _loaded.end() ? Texture() : found->second;
    Redraw();
    SetThere(!address.empty());
    if (!address.empty() && !_texture) Start(Load(address));
}
void WebPicture::SetThere(bool there) { (_frame ? _frame : Object())->SetActive(there); }

// The address is a copy because the routine goes on after Show has returned.
Routine WebPicture::Load(std::string address) {
    const Http::Request request = Http::Get(address);
    co_await request->Done();
    // An answer that can't be decoded counts as a failure too. Failures aren't kept, so the next
    // Show tries again.
    _texture = request->Succeeded() ? Texture::Decode(request->Body()) : Texture();
    if (_texture) {
        _loaded[address] = _texture;
        Redraw();
        co_return;
    }
    const std::string why = request->Succeeded() ? "it is no picture" : request->Error();
    Log::Error("Fail get to connect:" + address + ".<b>Error:</b>" + why);
    SetThere(false);
}

void WebPicture::Draw(Brush& brush) {
    if (!_texture) return;
    const Area room{0, 0, LocalSize().x, LocalSize().y};
    brush.Sprite(Pictures::Of(_texture), room.Fit(float(_texture.Width()), float(_texture.Height())));
}
