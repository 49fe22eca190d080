#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/core/Fingerprint.h"
#include "engine/core/Log.h"
#include "engine/draw/devices/DrawDevice.h"

namespace {

// SDL's renderer destroys its textures with itself: afterwards nobody else may. So each renderer has a number, and each
// texture knows that of its own.
uint64_t lastRenderer = 0;
uint64_t liveRenderer = 0;  // 0: there is none

uint64_t lastVersion = 0;

// What can be drawn into or from: a texture, or the window.
struct CardPicture {
    explicit CardPicture(SDL_Texture* texture) : sdl(texture), renderer(liveRenderer) {}
    ~CardPicture() {
        if (sdl && renderer == liveRenderer) SDL_DestroyTexture(sdl);
    }
    void NoteChange() { version = ++lastVersion; }

    SDL_Texture* sdl;  // none: the window
    uint64_t renderer;
    uint64_t version = ++lastVersion;  // another one after each change
    // Of everything drawn since it was cleared: of what it must show, and of what the card has drawn. 0: unknown.
    uint64_t wantedHash = 0, drawnHash = 0;
};

struct CardTexture final : DeviceTexture {
    explicit CardTexture(SDL_Texture* texture) : picture(std::make_shared<CardPicture>(texture)) {}
    std::shared_ptr<CardPicture> picture;  // drawings that wait hold it, too
};

std::shared_ptr<CardPicture> PictureOf(DeviceTexture* texture) {
    return texture ? static_cast<CardTexture*>(texture)->picture : nullptr;
}

SDL_BlendMode ToSdl(BlendMode blend) {
    switch (blend) {
        case BlendMode::Additive: return SDL_BLENDMODE_ADD;
        case BlendMode::Multiply: return SDL_BLENDMODE_MOD;
        case BlendMode::None: return SDL_BLENDMODE_NONE;
        default: return SDL_BLENDMODE_BLEND;
    }
}

// What is drawn into the target. It waits until the target is needed: if that shows the same already, the card draws
// nothing.
class WaitingDrawing {
public:
    void Clear(Color32 color) {
        Drop();
        ground = color;
    }

    void Add(const DrawMesh& mesh, std::shared_ptr<CardPicture> from, BlendMode blend) {
        steps.push_back(
            {std::move(from), blend, vertices.size(), mesh.vertices.size(), indices.size(), mesh.indices.size()});
        vertices.insert(vertices.end(), mesh.vertices.begin(), mesh.vertices.end());
        indices.insert(indices.end(), mesh.indices.begin(), mesh.indices.end());
    }

    void DrawOn(SDL_Renderer* card) const {
        if (ground) {
            SDL_SetRenderDrawColor(card, ground->r, ground->g, ground->b, ground->a);
            SDL_RenderClear(card);
        }
        for (const Step& step : steps) DrawStep(card, step);
    }

    void Drop() {
        ground.reset();
        steps.clear();
        vertices.clear();
        indices.clear();
    }

private:
    struct Step {
        std::shared_ptr<CardPicture> from;  // none: in its colours alone
        BlendMode blend;
        size_t firstVertex, vertexCount, firstIndex, indexCount;
    };

    void DrawStep(SDL_Renderer* card, const Step& step) const {
        SDL_Texture* from = step.from ? step.from->sdl : nullptr;
        if (from)
            SDL_SetTextureBlendMode(from, ToSdl(step.blend));
        else
            SDL_SetRenderDrawBlendMode(card, ToSdl(step.blend));
        const DrawVertex& first = vertices[step.firstVertex];
        constexpr int stride = sizeof(DrawVertex);
        SDL_RenderGeometryRaw(card, from, &first.position.x, stride, reinterpret_cast<const SDL_Color*>(&first.color),
                              stride, &first.uv.x, stride, static_cast<int>(step.vertexCount),
                              &indices[step.firstIndex], static_cast<int>(step.indexCount), sizeof(int));
    }

    std::optional<Color32> ground;  // none: it lies on what was there
    std::vector<Step> steps;
    std::vector<DrawVertex> vertices;
    std::vector<int> indices;
};

class CardDevice final : public DrawDevice {
public:
    explicit CardDevice(SDL_Renderer* renderer) : sdl(renderer) { liveRenderer = ++lastRenderer; }
    ~CardDevice() override {
        liveRenderer = 0;
        // Otherwise SDL resets the target while it destroys the renderer, and the memory for that leaks.
        SDL_SetRenderTarget(sdl, nullptr);
        SDL_DestroyRenderer(sdl);
    }

    std::unique_ptr<DeviceTexture> NewTexture(int width, int height, bool smooth,
                                              std::vector<Color32> pixels) override {
        SDL_Texture* texture = New(width, height, smooth, SDL_TEXTUREACCESS_STATIC);
        if (!texture) return nullptr;
        SDL_UpdateTexture(texture, nullptr, pixels.data(), width * 4);
        return std::make_unique<CardTexture>(texture);
    }

    std::unique_ptr<DeviceTexture> NewTarget(int width, int height, bool smooth) override {
        SDL_Texture* texture = New(width, height, smooth, SDL_TEXTUREACCESS_TARGET);
        if (!texture) return nullptr;
        SDL_SetRenderTarget(sdl, texture);  // what was never drawn is transparent
        SDL_SetRenderDrawColor(sdl, 0, 0, 0, 0);
        SDL_RenderClear(sdl);
        return std::make_unique<CardTexture>(texture);
    }

    void Send(DeviceTexture& to, const std::vector<Color32>& pixels, const Rect& part) override {
        Finish();  // it may show what the texture had until now
        const std::shared_ptr<CardPicture> picture = PictureOf(&to);
        int width = 0;
        SDL_QueryTexture(picture->sdl, nullptr, nullptr, &width, nullptr);
        const SDL_Rect area{static_cast<int>(part.x), static_cast<int>(part.y), static_cast<int>(part.width),
                            static_cast<int>(part.height)};
        SDL_UpdateTexture(picture->sdl, &area, &pixels[static_cast<size_t>(area.y) * width + area.x], width * 4);
        picture->NoteChange();
    }

    void Read(DeviceTexture& from, std::vector<Color32>& pixels) override {
        Finish();
        SDL_Texture* texture = PictureOf(&from)->sdl;
        int width = 0;
        SDL_QueryTexture(texture, nullptr, nullptr, &width, nullptr);
        SDL_SetRenderTarget(sdl, texture);
        if (SDL_RenderReadPixels(sdl, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(), width * 4) != 0)
            throw std::runtime_error(std::string("a drawn texture can't be read: ") + SDL_GetError());
    }

    void SetTarget(DeviceTexture* texture) override {
        Finish();
        target = texture ? PictureOf(texture) : window;
    }

    void Clear(Color32 color) override {
        waiting.Clear(color);
        target->wantedHash = Fingerprint().Add(color).Number();
    }

    void Draw(const DrawMesh& mesh, DeviceTexture* texture, BlendMode blend) override {
        const std::shared_ptr<CardPicture> from = PictureOf(texture);
        target->wantedHash = Fingerprint(target->wantedHash)
                                 .Add(from ? from->version : 0)
                                 .Add(blend)
                                 .AddAll(mesh.vertices)
                                 .AddAll(mesh.indices)
                                 .Number();
        waiting.Add(mesh, from, blend);
    }

    void Present() override {
        if (target != window) SetTarget(nullptr);
        if (std::exchange(presentedHash, window->wantedHash) != window->wantedHash) {
            Finish();
            SDL_SetRenderTarget(sdl, nullptr);
            SDL_RenderPresent(sdl);
        }
        waiting.Drop();
        window->wantedHash = window->drawnHash = 0;  // the next frame may be drawn into another buffer
    }
    void PresentAnew() override { presentedHash = 0; }

private:
    SDL_Texture* New(int width, int height, bool smooth, SDL_TextureAccess access) {
        SDL_Texture* texture = SDL_CreateTexture(sdl, SDL_PIXELFORMAT_RGBA32, access, width, height);
        if (texture) SDL_SetTextureScaleMode(texture, smooth ? SDL_ScaleModeLinear : SDL_ScaleModeNearest);
        return texture;
    }
    // Brings the target up to date.
    void Finish() {
        if (target->drawnHash != target->wantedHash) {
            SDL_SetRenderTarget(sdl, target->sdl);
            waiting.DrawOn(sdl);
            target->drawnHash = target->wantedHash;
            target->NoteChange();
        }
        waiting.Drop();
    }

    SDL_Renderer* sdl;
    const std::shared_ptr<CardPicture> window = std::make_shared<CardPicture>(nullptr);
    std::shared_ptr<CardPicture> target = window;
    WaitingDrawing waiting;  // for the target
    uint64_t presentedHash = 0;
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

// Where the one that is named is missing, SDL silently takes another.
void CheckDriver(SDL_Renderer* renderer, const char* named) {
    SDL_RendererInfo info{};
    if (SDL_GetRendererInfo(renderer, &info) == 0 && SDL_strcasecmp(info.name, named) != 0)
        Log::Error("the driver {0} draws in place of {1}", info.name, named);
}

}  // namespace

std::unique_ptr<DrawDevice> MakeCardDevice(SDL_Window* window) {
    const char* named = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
    const bool isNamed = named != nullptr;
    if (!isNamed && !MayHaveCard()) return nullptr;
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_TARGETTEXTURE | SDL_RENDERER_PRESENTVSYNC);
    if (!renderer) return nullptr;
    if (isNamed) CheckDriver(renderer, named);
    if (isNamed || !IsImitated(renderer)) return std::make_unique<CardDevice>(renderer);
    SDL_DestroyRenderer(renderer);
    return nullptr;
}
