#include "engine/draw/Renderer.h"

#include <algorithm>
#include <array>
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

// What is transparent doesn't count for the colour.
Color32 MeanOf(const std::array<Color32, 4>& pixels) {
    int red = 0, green = 0, blue = 0, alpha = 0;
    for (const Color32& each : pixels) {
        red += each.r * each.a;
        green += each.g * each.a;
        blue += each.b * each.a;
        alpha += each.a;
    }
    if (alpha == 0) return {0, 0, 0, 0};
    const auto part = [&](int sum) { return static_cast<uint8_t>((sum + alpha / 2) / alpha); };
    return {part(red), part(green), part(blue), static_cast<uint8_t>((alpha + 2) / 4)};
}

struct Pixels {
    int width, height;
    std::vector<Color32> rows;

    void LoseColors() {
        for (Color32& pixel : rows) pixel = pixel.Grey();
    }
    void Halve() {
        Pixels half{(width + 1) / 2, (height + 1) / 2, {}};
        half.rows.reserve(static_cast<size_t>(half.width) * half.height);
        for (int y = 0; y < height; y += 2) {
            const Color32* upper = &rows[static_cast<size_t>(y) * width];
            const Color32* lower = y + 1 < height ? upper + width : upper;
            for (int x = 0; x < width; x += 2) {
                const int next = std::min(x + 1, width - 1);
                half.rows.push_back(MeanOf({upper[x], upper[next], lower[x], lower[next]}));
            }
        }
        *this = std::move(half);
    }
};

Rect WholeOf(const Texture& texture) { return {0, 0, texture.Size().x, texture.Size().y}; }

bool IsDrawnInto(Texture& texture) { return Cast<RenderTexture>(&texture) != nullptr; }

// None when the device refuses it: then it is missing on the screen, after one line in the log.
std::unique_ptr<DeviceTexture> NewCopyOf(const Texture& texture, int width, int height, bool isTarget) {
    auto copy = Device().NewTexture(width, height, texture.Smooth, isTarget);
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

DeviceTexture* Renderer::Uploaded(Texture& texture, TextureLook look) {
    DrawDevice& device = Device();
    const bool isNew = !texture.upload || texture.upload->deviceNumber != state->deviceNumber;
    if (isNew) {
        texture.upload = std::make_unique<TextureUpload>();
        texture.upload->deviceNumber = state->deviceNumber;
        texture.upload->plain = NewCopyOf(texture, texture.Width(), texture.Height(), IsDrawnInto(texture));
        texture.changed = WholeOf(texture);
    }
    TextureUpload& upload = *texture.upload;
    if (!upload.plain) return nullptr;
    if (texture.changed.width > 0 && !IsDrawnInto(texture)) {
        texture.Fetch();
        device.Send(*upload.plain, texture.pixels, texture.changed);
        texture.changed = {};
        upload.others.clear();
        upload.isSolid.reset();
        upload.hasChanged = !isNew;
    }
    if (upload.hasChanged || IsDrawnInto(texture)) look.halvings = 0;
    return look == TextureLook() ? upload.plain.get() : UploadedOther(texture, look);
}

DeviceTexture* Renderer::UploadedOther(Texture& texture, TextureLook look) {
    std::unique_ptr<DeviceTexture>& copy = texture.upload->others[look];
    if (copy && !IsDrawnInto(texture)) return copy.get();
    texture.Fetch();  // a camera's picture may be another each time
    Pixels pixels{texture.Width(), texture.Height(), texture.pixels};
    if (look.isGrey) pixels.LoseColors();
    for (int i = 0; i < look.halvings; ++i) pixels.Halve();
    if (!copy) copy = NewCopyOf(texture, pixels.width, pixels.height, /*isTarget=*/false);
    const Vector2 size(static_cast<float>(pixels.width), static_cast<float>(pixels.height));
    if (copy) Device().Send(*copy, pixels.rows, {0, 0, size.x, size.y});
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
    if (IsDrawnInto(texture) || !Uploaded(texture)) return false;
    std::optional<bool>& isSolid = texture.upload->isSolid;
    if (!isSolid) isSolid = std::ranges::all_of(texture.pixels, [](Color32 pixel) { return pixel.a == 255; });
    return *isSolid;
}

// ---- drawing ----

void Renderer::SetTarget(Ptr<RenderTexture> texture) { Device().SetTarget(texture ? Uploaded(*texture) : nullptr); }

void Renderer::Clear(const Color& color) {
    Device().Clear(color);
    ++state->drawingCount;
}

void Renderer::Draw(const DrawMesh& mesh, Ptr<Texture> texture, BlendMode blend, TextureLook look) {
    if (mesh.IsEmpty()) return;
    DeviceTexture* from = texture ? Uploaded(*texture, look) : nullptr;
    if (texture && !from) return;
    Device().Draw(mesh, from, blend);
    ++state->drawingCount;
}
