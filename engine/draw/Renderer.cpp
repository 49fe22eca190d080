#include "engine/draw/Renderer.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/draw/RendererState.h"
#include "engine/draw/SmallPieces.h"

namespace {

Slot<RendererState> state;
uint64_t lastNumber = 0;

SDL_Renderer* Sdl() {
    if (!state->sdl) state->OpenSurface();
    return state->sdl;
}

SDL_BlendMode ToSdl(BlendMode blend) {
    switch (blend) {
        case BlendMode::Additive: return SDL_BLENDMODE_ADD;
        case BlendMode::Multiply: return SDL_BLENDMODE_MOD;
        case BlendMode::None: return SDL_BLENDMODE_NONE;
        default: return SDL_BLENDMODE_BLEND;
    }
}

bool IsOpaque(const DrawMesh& mesh) {
    return std::all_of(mesh.vertices.begin(), mesh.vertices.end(),
                       [](const DrawVertex& v) { return v.color.a == 255; });
}

std::vector<Color32> WithoutColors(const std::vector<Color32>& pixels) {
    std::vector<Color32> grey = pixels;
    for (Color32& pixel : grey) {
        auto light = static_cast<uint8_t>((pixel.r * 77 + pixel.g * 151 + pixel.b * 28) / 256);
        pixel = {light, light, light, pixel.a};
    }
    return grey;
}

}  // namespace

// ---- where it draws to ----

RendererState& RendererState::Get() { return state.Get(); }
bool RendererState::IsStarted() { return state.IsFilled() && state->sdl; }

void RendererState::OpenWindow(const std::string& title, int width, int height) {
    End();
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that wakes the window presses what it hits
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) sdl = SDL_CreateRenderer(window, -1, SDL_RENDERER_TARGETTEXTURE);
    Begin();
}

void RendererState::OpenSurface() {
    surface = SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 32, SDL_PIXELFORMAT_RGBA32);
    if (surface) sdl = SDL_CreateSoftwareRenderer(surface);
    Begin();
}

void RendererState::Begin() {
    if (!sdl) throw std::runtime_error(std::string("nothing can be drawn: ") + SDL_GetError());
    number = ++lastNumber;
    SDL_RendererInfo info{};
    inSoftware = SDL_GetRendererInfo(sdl, &info) == 0 && (info.flags & SDL_RENDERER_SOFTWARE);
}

void RendererState::End() {
    if (sdl) {
        SDL_SetRenderTarget(sdl, nullptr);  // else it goes while its renderer does, and what that still asks for is lost
        SDL_DestroyRenderer(std::exchange(sdl, nullptr));
    }
    if (surface) SDL_FreeSurface(std::exchange(surface, nullptr));
    if (!window) return;
    SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Renderer::Present() { SDL_RenderPresent(Sdl()); }

TextureUpload::~TextureUpload() {
    if (!state.IsFilled() || state->number != renderer) return;
    if (plain) SDL_DestroyTexture(plain);
    if (grey) SDL_DestroyTexture(grey);
}

// ---- textures ----

// None when the renderer refuses it: then it is missing on the screen, after one line in the log.
SDL_Texture* Renderer::NewCopy(const Texture& texture, int access) {
    SDL_Texture* copy = SDL_CreateTexture(Sdl(), SDL_PIXELFORMAT_RGBA32, access, texture.width, texture.height);
    if (copy)
        SDL_SetTextureScaleMode(copy, texture.Smooth ? SDL_ScaleModeLinear : SDL_ScaleModeNearest);
    else
        Log::Error("the texture {0} can't be drawn: {1}", texture.Name(), SDL_GetError());
    return copy;
}

void Renderer::Send(SDL_Texture* copy, const Texture& texture, const std::vector<Color32>& pixels, const Rect& part) {
    SDL_Rect area{static_cast<int>(part.x), static_cast<int>(part.y), static_cast<int>(part.width),
                  static_cast<int>(part.height)};
    SDL_UpdateTexture(copy, &area, &pixels[static_cast<size_t>(area.y) * texture.width + area.x], texture.width * 4);
}

SDL_Texture* Renderer::Uploaded(Texture& texture, bool grey) {
    Sdl();
    Rect whole{0, 0, texture.Size().x, texture.Size().y};
    bool isTarget = Cast<RenderTexture>(&texture).WasSet();
    if (!texture.upload || texture.upload->renderer != state->number) {
        texture.upload = std::make_unique<TextureUpload>();
        texture.upload->renderer = state->number;
        texture.upload->plain = NewCopy(texture, isTarget ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC);
        texture.changed = whole;
        if (isTarget && texture.upload->plain) {  // what was never drawn is transparent
            SDL_Texture* before = SDL_GetRenderTarget(Sdl());
            SDL_SetRenderTarget(Sdl(), texture.upload->plain);
            Clear({0, 0, 0, 0});
            SDL_SetRenderTarget(Sdl(), before);
        }
    }
    TextureUpload& upload = *texture.upload;
    if (!upload.plain) return nullptr;
    if (!isTarget && texture.changed.width > 0) {
        Send(upload.plain, texture, texture.pixels, texture.changed);
        texture.changed = {};
        if (upload.grey) SDL_DestroyTexture(std::exchange(upload.grey, nullptr));
    }
    if (!grey) return upload.plain;
    if (upload.grey && !isTarget) return upload.grey;
    texture.Fetch();  // a camera's picture may be another each time
    if (!upload.grey) upload.grey = NewCopy(texture, SDL_TEXTUREACCESS_STATIC);
    if (upload.grey) Send(upload.grey, texture, WithoutColors(texture.pixels), whole);
    return upload.grey;
}

void RenderTexture::Fetch() {
    if (!upload || upload->renderer != state->number || fetched == state->drawings) return;
    Renderer::Read(*this);
    fetched = state->drawings;
}

void Renderer::Read(RenderTexture& texture) {
    SDL_Texture* before = SDL_GetRenderTarget(Sdl());
    SDL_SetRenderTarget(Sdl(), Uploaded(texture, false));
    int result = SDL_RenderReadPixels(Sdl(), nullptr, SDL_PIXELFORMAT_RGBA32, texture.pixels.data(), texture.width * 4);
    SDL_SetRenderTarget(Sdl(), before);
    if (result != 0) throw std::runtime_error(std::string("a drawn texture can't be read: ") + SDL_GetError());
}

// ---- drawing ----

void Renderer::SetTarget(Ptr<RenderTexture> texture) {
    SDL_SetRenderTarget(Sdl(), texture ? Uploaded(*texture, false) : nullptr);
}

void Renderer::Clear(const Color& color) {
    Color32 c = color;
    SDL_SetRenderDrawColor(Sdl(), c.r, c.g, c.b, c.a);
    SDL_RenderClear(Sdl());
    ++state->drawings;
}

// Drawing in software counts a triangle's size times the texture's in 32 bits, and reads far beyond them. None for a mesh
// that can be drawn as it is.
static std::optional<DrawMesh> ForSoftware(const DrawMesh& mesh, const Texture& texture) {
    constexpr float most = 1 << 28;
    if (!state->inSoftware) return std::nullopt;
    const float area = most / std::max({texture.Size().x, texture.Size().y, 1.0f});
    const bool isLarge = HasTriangleLargerThan(mesh, area), isThin = HasQuadWithinTexel(mesh, texture.Size());
    if (!isLarge && !isThin) return std::nullopt;
    DrawMesh changed = mesh;
    if (isThin) ShowWholeTexels(changed, texture.Size());
    if (!isLarge) return changed;
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(Sdl(), &width, &height);
    CutToSquares(changed, std::floor(std::sqrt(area)), {static_cast<float>(width), static_cast<float>(height)});
    return changed;
}

void Renderer::Draw(const DrawMesh& whole, Ptr<Texture> texture, BlendMode blend, bool grey) {
    if (whole.IsEmpty()) return;
    SDL_Texture* from = texture ? Uploaded(*texture, grey) : nullptr;
    if (texture && !from) return;
    const std::optional<DrawMesh> changed = from ? ForSoftware(whole, *texture) : std::nullopt;
    const DrawMesh& mesh = changed ? *changed : whole;
    if (mesh.IsEmpty()) return;
    // Mixing costs several times as much where no graphics card does it.
    if (!texture && blend == BlendMode::Alpha && IsOpaque(mesh)) blend = BlendMode::None;
    if (from)
        SDL_SetTextureBlendMode(from, ToSdl(blend));
    else
        SDL_SetRenderDrawBlendMode(Sdl(), ToSdl(blend));
    ++state->drawings;
    const DrawVertex& first = mesh.vertices[0];
    constexpr int stride = sizeof(DrawVertex);
    SDL_RenderGeometryRaw(Sdl(), from, &first.position.x, stride, reinterpret_cast<const SDL_Color*>(&first.color),
                          stride, &first.uv.x, stride, static_cast<int>(mesh.vertices.size()), mesh.indices.data(),
                          static_cast<int>(mesh.indices.size()), sizeof(int));
}
