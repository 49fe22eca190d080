#include "engine/draw/Renderer.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/draw/RendererState.h"

namespace {

Slot<RendererState> state;
uint64_t lastDeviceNumber = 0;

DrawDevice& Device() {
    if (!state->device) state->Begin();
    return *state->device;
}

std::vector<Color32> WithoutColors(const std::vector<Color32>& pixels) {
    std::vector<Color32> grey = pixels;
    for (Color32& pixel : grey) pixel = pixel.Grey();
    return grey;
}

Rect WholeOf(const Texture& texture) { return {0, 0, texture.Size().x, texture.Size().y}; }

bool IsDrawnInto(Texture& texture) { return Cast<RenderTexture>(&texture) != nullptr; }

// None when the device refuses it: then it is missing on the screen, after one line in the log.
std::unique_ptr<DeviceTexture> NewCopyOf(const Texture& texture, bool isTarget) {
    auto copy = Device().NewTexture(texture.Width(), texture.Height(), texture.Smooth, isTarget);
    if (!copy) Log::Error("the texture {0} can't be drawn: {1}", texture.Name(), SDL_GetError());
    return copy;
}

}  // namespace

// ---- where it draws to ----

RendererState& RendererState::Get() { return state.Get(); }
bool RendererState::IsStarted() { return state.IsFilled() && state->device; }

void RendererState::OpenWindow(const std::string& title, int width, int height) {
    End();
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that wakes the window presses what it hits
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) throw std::runtime_error(std::string("no window can be opened: ") + SDL_GetError());
    Begin();
}

void RendererState::Begin() {
    device.reset();  // a window can't have two
    if (window) device = MakeCardDevice(window);
    if (!device) device = MakeProcessorDevice(window);
    deviceNumber = ++lastDeviceNumber;
}

void RendererState::End() {
    device.reset();
    if (!window) return;
    SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);  // which Window::Open began
}

void Renderer::Present() { Device().Present(); }

// ---- textures ----

DeviceTexture* Renderer::Uploaded(Texture& texture, bool grey) {
    DrawDevice& device = Device();
    if (!texture.upload || texture.upload->deviceNumber != state->deviceNumber) {
        texture.upload = std::make_unique<TextureUpload>();
        texture.upload->deviceNumber = state->deviceNumber;
        texture.upload->plain = NewCopyOf(texture, IsDrawnInto(texture));
        texture.changed = WholeOf(texture);
    }
    TextureUpload& upload = *texture.upload;
    if (!upload.plain) return nullptr;
    if (texture.changed.width > 0 && !IsDrawnInto(texture)) {
        texture.Fetch();
        device.Send(*upload.plain, texture.pixels, texture.changed);
        texture.changed = {};
        upload.grey.reset();
        upload.isSolid.reset();
    }
    return grey ? UploadedGrey(texture) : upload.plain.get();
}

DeviceTexture* Renderer::UploadedGrey(Texture& texture) {
    std::unique_ptr<DeviceTexture>& copy = texture.upload->grey;
    if (copy && !IsDrawnInto(texture)) return copy.get();
    texture.Fetch();  // a camera's picture may be another each time
    if (!copy) copy = NewCopyOf(texture, /*isTarget=*/false);
    if (copy) Device().Send(*copy, WithoutColors(texture.pixels), WholeOf(texture));
    return copy.get();
}

void RenderTexture::Fetch() {
    if (!upload || upload->deviceNumber != state->deviceNumber || !upload->plain ||
        drawingCountAtFetch == state->drawingCount)
        return;
    state->device->Read(*upload->plain, pixels);
    drawingCountAtFetch = state->drawingCount;
}

bool Renderer::IsSolid(Texture& texture) {
    if (IsDrawnInto(texture) || !Uploaded(texture, /*grey=*/false)) return false;
    std::optional<bool>& isSolid = texture.upload->isSolid;
    if (!isSolid) isSolid = std::ranges::all_of(texture.pixels, [](Color32 pixel) { return pixel.a == 255; });
    return *isSolid;
}

// ---- drawing ----

void Renderer::SetTarget(Ptr<RenderTexture> texture) {
    Device().SetTarget(texture ? Uploaded(*texture, /*grey=*/false) : nullptr);
}

void Renderer::Clear(const Color& color) {
    Device().Clear(color);
    ++state->drawingCount;
}

void Renderer::Draw(const DrawMesh& mesh, Ptr<Texture> texture, BlendMode blend, bool grey) {
    if (mesh.IsEmpty()) return;
    DeviceTexture* from = texture ? Uploaded(*texture, grey) : nullptr;
    if (texture && !from) return;
    Device().Draw(mesh, from, blend);
    ++state->drawingCount;
}
