#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>

#include "engine/draw/devices/DrawDevice.h"

namespace {

// SDL's renderer destroys its textures with itself: afterwards nobody else may. So each renderer has a number, and each
// texture knows that of its own.
uint64_t lastRenderer = 0;
uint64_t liveRenderer = 0;  // 0: there is none

struct CardTexture final : DeviceTexture {
    explicit CardTexture(SDL_Texture* texture) : sdl(texture), renderer(liveRenderer) {}
    ~CardTexture() override {
        if (renderer == liveRenderer) SDL_DestroyTexture(sdl);
    }
    SDL_Texture* sdl;
    uint64_t renderer;
};

SDL_Texture* Sdl(DeviceTexture* texture) { return texture ? static_cast<CardTexture*>(texture)->sdl : nullptr; }

SDL_BlendMode ToSdl(BlendMode blend) {
    switch (blend) {
        case BlendMode::Additive: return SDL_BLENDMODE_ADD;
        case BlendMode::Multiply: return SDL_BLENDMODE_MOD;
        case BlendMode::None: return SDL_BLENDMODE_NONE;
        default: return SDL_BLENDMODE_BLEND;
    }
}

class CardDevice final : public DrawDevice {
public:
    explicit CardDevice(SDL_Renderer* renderer) : sdl(renderer) { liveRenderer = ++lastRenderer; }
    ~CardDevice() override {
        liveRenderer = 0;
        // Otherwise SDL resets the target while it destroys the renderer, and the memory for that leaks.
        SDL_SetRenderTarget(sdl, nullptr);
        SDL_DestroyRenderer(sdl);
    }

    std::unique_ptr<DeviceTexture> NewTexture(int width, int height, bool smooth, bool isTarget) override {
        SDL_Texture* texture = SDL_CreateTexture(
            sdl, SDL_PIXELFORMAT_RGBA32, isTarget ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC, width, height);
        if (!texture) return nullptr;
        SDL_SetTextureScaleMode(texture, smooth ? SDL_ScaleModeLinear : SDL_ScaleModeNearest);
        auto made = std::make_unique<CardTexture>(texture);
        if (isTarget) {  // what was never drawn is transparent
            SDL_Texture* before = SDL_GetRenderTarget(sdl);
            SDL_SetRenderTarget(sdl, texture);
            Clear({0, 0, 0, 0});
            SDL_SetRenderTarget(sdl, before);
        }
        return made;
    }

    void Send(DeviceTexture& to, const std::vector<Color32>& pixels, const Rect& part) override {
        int width = 0;
        SDL_QueryTexture(Sdl(&to), nullptr, nullptr, &width, nullptr);
        const SDL_Rect area{static_cast<int>(part.x), static_cast<int>(part.y), static_cast<int>(part.width),
                            static_cast<int>(part.height)};
        SDL_UpdateTexture(Sdl(&to), &area, &pixels[static_cast<size_t>(area.y) * width + area.x], width * 4);
    }

    void Read(DeviceTexture& from, std::vector<Color32>& pixels) override {
        int width = 0;
        SDL_QueryTexture(Sdl(&from), nullptr, nullptr, &width, nullptr);
        SDL_Texture* before = SDL_GetRenderTarget(sdl);
        SDL_SetRenderTarget(sdl, Sdl(&from));
        const int result = SDL_RenderReadPixels(sdl, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(), width * 4);
        SDL_SetRenderTarget(sdl, before);
        if (result != 0) throw std::runtime_error(std::string("a drawn texture can't be read: ") + SDL_GetError());
    }

    void SetTarget(DeviceTexture* target) override { SDL_SetRenderTarget(sdl, Sdl(target)); }

    void Clear(Color32 color) override {
        SDL_SetRenderDrawColor(sdl, color.r, color.g, color.b, color.a);
        SDL_RenderClear(sdl);
    }

    void Draw(const DrawMesh& mesh, DeviceTexture* from, BlendMode blend) override {
        if (from)
            SDL_SetTextureBlendMode(Sdl(from), ToSdl(blend));
        else
            SDL_SetRenderDrawBlendMode(sdl, ToSdl(blend));
        const DrawVertex& first = mesh.vertices[0];
        constexpr int stride = sizeof(DrawVertex);
        SDL_RenderGeometryRaw(sdl, Sdl(from), &first.position.x, stride,
                              reinterpret_cast<const SDL_Color*>(&first.color), stride, &first.uv.x, stride,
                              static_cast<int>(mesh.vertices.size()), mesh.indices.data(),
                              static_cast<int>(mesh.indices.size()), sizeof(int));
    }

    void Present() override { SDL_RenderPresent(sdl); }

private:
    SDL_Renderer* sdl;
};

// Without a card, merely asking for a renderer loads an emulation: 75 MB, and a thread for each core.
bool MayHaveCard() {
    // Of Linux' own drivers, of NVIDIA's, and of Linux inside Windows.
    constexpr const char* devices[] = {"/dev/dri", "/dev/nvidiactl", "/dev/dxg"};
    return std::any_of(std::begin(devices), std::end(devices),
                       [](const char* each) { return access(each, F_OK) == 0; });
}

// Some systems emulate a card, which is slower than drawing without one.
bool IsImitated(SDL_Renderer* renderer) {
    SDL_RendererInfo info{};
    if (SDL_GetRendererInfo(renderer, &info) != 0 || info.flags & SDL_RENDERER_SOFTWARE) return true;
    if (!std::string_view(info.name).starts_with("opengl")) return false;
    constexpr unsigned nameOfCard = 0x1F01;  // GL_RENDERER
    using GetString = const char* (*)(unsigned);
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const char* answer = getString ? getString(nameOfCard) : nullptr;
    const std::string_view name = answer ? answer : "";
    for (const char* imitation : {"llvmpipe", "softpipe", "SwiftShader", "Software Rasterizer"})
        if (name.find(imitation) != std::string_view::npos) return true;
    return false;
}

}  // namespace

std::unique_ptr<DrawDevice> MakeCardDevice(SDL_Window* window) {
    const bool isNamed = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
    if (!isNamed && !MayHaveCard()) return nullptr;
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_TARGETTEXTURE);
    if (!renderer) return nullptr;
    if (isNamed || !IsImitated(renderer)) return std::make_unique<CardDevice>(renderer);
    SDL_DestroyRenderer(renderer);
    return nullptr;
}
