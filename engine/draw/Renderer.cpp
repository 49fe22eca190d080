/*
 * Passes meshes on to a drawing device and keeps that device's copies of textures up to date. Draw
 * and SetTarget get a copy from Uploaded, which has Upload make it when there is none for that
 * look. Copies carry the number of their device, so that a new device makes them count as missing.
 * Clear and Draw raise drawingCount, by which RenderTexture::Fetch sees whether its pixels may be
 * out of date.
 */
#include "engine/draw/Renderer.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/draw/RendererState.h"

namespace {

Slot<RendererState> state;
// Lies outside the state, so that the number goes on rising with each device. The first gets 1,
// and the 0 of a fresh TextureUpload fits none.
uint64_t lastDeviceNumber = 0;

// Starts a device at the first use, also without a window.
DrawDevice& Device() {
    if (!state->device) state->Begin();
    return *state->device;
}

// What is transparent doesn't count for the colour.
Color32 MeanOf(const std::array<Color32, 4>& pixels) {
    // Weighted by alpha and rounded. One opaque pixel with a red of 255 beside three clear ones
    // gives 65025 / 255 = 255, so that the red stays full, and an alpha of 257 / 4 = 64.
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
    // Rounds up: 5 x 3 becomes 3 x 2. At an odd end the last column or row is taken twice, and a
    // single pixel stays one.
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

bool IsDrawnInto(Texture& texture) { return Cast<RenderTexture>(&texture) != nullptr; }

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
    // Begin also runs again for a window that had a device. Whenever the first kind can't be made,
    // the second takes its place.
    if (window) device = MakeCardDevice(window);
    if (!device) device = MakeProcessorDevice(window);
    deviceNumber = ++lastDeviceNumber;
}

void RendererState::End() {
    // Before the window that it draws into.
    device.reset();
    if (!window) return;
    SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);  // which Window::Open began
}

void Renderer::Present() { Device().Present(); }

// ---- textures ----

DeviceTexture* Renderer::Uploaded(Texture& texture, TextureLook look) {
    DrawDevice& device = Device();
    // Copies of an earlier device are useless. What was noted as changed is forgotten, as new
    // copies are made from all pixels.
    if (!texture.upload || texture.upload->deviceNumber != state->deviceNumber) {
        texture.upload = std::make_unique<TextureUpload>();
        texture.upload->deviceNumber = state->deviceNumber;
        texture.changed = {};
    }
    TextureUpload& upload = *texture.upload;
    if (texture.changed.width > 0 && !IsDrawnInto(texture)) {
        // Grey and halved copies are made from the old pixels and must go; the plain one gets only
        // the changed part.
        std::erase_if(upload.copies, [](const auto& each) { return each.first != TextureLook(); });
        if (DeviceTexture* plain = upload.Plain()) device.Send(*plain, texture.pixels, texture.changed);
        texture.changed = {};
        upload.hasChanged = true;
    }
    // Comes before the search, so that a texture that changes is found under the look without
    // halvings.
    if (upload.hasChanged || IsDrawnInto(texture)) look.halvings = 0;
    // A copy that the device refused stays in the map as null, so that it isn't tried again at
    // each drawing.
    const auto [copy, isNew] = upload.copies.try_emplace(look);
    // A camera's picture may be another each time.
    if (isNew || (look.isGrey && IsDrawnInto(texture))) Upload(texture, look, copy->second);
    return copy->second.get();
}

void Renderer::Upload(Texture& texture, TextureLook look, std::unique_ptr<DeviceTexture>& copy) {
    // Only the plain look of a render texture is drawn into. Its grey look is an ordinary texture,
    // made from the pixels that Fetch reads back.
    if (look == TextureLook() && IsDrawnInto(texture)) {
        copy = Device().NewTarget(texture.Width(), texture.Height(), texture.Smooth);
    } else {
        texture.Fetch();
        if (texture.file) texture.IsSolid();  // while it has pixels
        // With a file the pixels can be decoded again, so they are moved out, and OnSent prepares
        // for that. Without one they exist only here and are copied.
        Pixels pixels{texture.Width(), texture.Height(), texture.file ? std::move(texture.pixels) : texture.pixels};
        texture.OnSent();
        if (look.isGrey) pixels.LoseColors();
        for (int i = 0; i < look.halvings; ++i) pixels.Halve();
        copy = Device().NewTexture(pixels.width, pixels.height, texture.Smooth, std::move(pixels.rows));
    }
    // Then it is missing on the screen.
    if (!copy) Log::Error("the texture {0} can't be drawn: {1}", texture.Name(), SDL_GetError());
}

void RenderTexture::Fetch() {
    Decode();
    // Reads back only from a plain copy on the present device, and only after something was drawn.
    // The count rises for any target, so that a read may be needless. Decode has given the pixels
    // their full size before.
    if (!upload || upload->deviceNumber != state->deviceNumber || !upload->Plain() ||
        drawingCountAtFetch == state->drawingCount)
        return;
    state->device->Read(*upload->Plain(), pixels);
    drawingCountAtFetch = state->drawingCount;
}

bool Renderer::IsSolid(Texture& texture) { return !IsDrawnInto(texture) && texture.IsSolid(); }

// ---- drawing ----

void Renderer::SetTarget(Ptr<RenderTexture> texture) { Device().SetTarget(texture ? Uploaded(*texture) : nullptr); }

void Renderer::Clear(const Color& color) {
    Device().Clear(color);
    ++state->drawingCount;
}

void Renderer::Draw(const DrawMesh& mesh, Ptr<Texture> texture, BlendMode blend, TextureLook look) {
    if (mesh.IsEmpty()) return;
    DeviceTexture* from = texture ? Uploaded(*texture, look) : nullptr;
    // A texture that the device refused leaves a gap; going on with none would draw plain colours.
    if (texture && !from) return;
    Device().Draw(mesh, from, blend);
    ++state->drawingCount;
}
