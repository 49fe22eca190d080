/*
 * Keeps textures and the screen in main memory and leaves the drawing to Painting. Clear and Draw
 * go to the current target, which SetTarget chooses: a texture's painting or the screen's. A
 * texture that serves as a source is read through Shown, so drawing that still waits in it is done
 * first. Present finishes the screen and copies the changed areas to the window's surface. The
 * size of the window is looked at in the constructor and in SetTarget(nullptr), so a resize takes
 * effect with the next such call.
 */
#include <SDL.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/draw/devices/DrawDevice.h"
#include "engine/draw/devices/Painting.h"

namespace {

// NewTexture fills `picture` and leaves `painting` null, NewTarget makes `painting` and leaves
// `picture` as it is. Send therefore needs a texture of the first kind, SetTarget one of the
// second.
struct MemoryTexture final : DeviceTexture {
    const Bitmap& Shown() {
        if (painting) painting->Finish();
        return painting ? painting->Shown() : picture;
    }
    Bitmap picture;
    std::unique_ptr<Painting> painting;  // of what is drawn into
};

// The cast isn't checked: the texture must come from this device.
MemoryTexture& InMemory(DeviceTexture& texture) { return static_cast<MemoryTexture&>(texture); }

class ProcessorDevice final : public DrawDevice {
public:
    explicit ProcessorDevice(SDL_Window* window) : window(window) {
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // or SDL would look for a card again
        FollowWindow();
    }

    std::unique_ptr<DeviceTexture> NewTexture(int width, int height, bool smooth,
                                              std::vector<Color32> pixels) override {
        auto texture = std::make_unique<MemoryTexture>();
        texture->picture = Bitmap(width, height, smooth, std::move(pixels));
        texture->picture.LookAt({0, 0, static_cast<float>(width), static_cast<float>(height)});
        return texture;
    }
    std::unique_ptr<DeviceTexture> NewTarget(int width, int height, bool smooth) override {
        auto texture = std::make_unique<MemoryTexture>();
        texture->painting = std::make_unique<Painting>(width, height, smooth);
        return texture;
    }

    // `pixels` is laid out like the whole picture, not like the part, so one index serves both
    // sides. In a picture 100 wide, a part at x 10, y 2 begins at 210 in both. Nothing is clipped:
    // the part must lie inside.
    void Send(DeviceTexture& to, const std::vector<Color32>& pixels, const Rect& part) override {
        Bitmap& picture = InMemory(to).picture;
        std::vector<Color32>& stored = picture.Changing();
        const int x = static_cast<int>(part.x), width = static_cast<int>(part.width);
        for (int y = static_cast<int>(part.y); y < static_cast<int>(part.YMax()); ++y) {
            const size_t at = static_cast<size_t>(y) * picture.width + x;
            std::copy_n(&pixels[at], width, &stored[at]);
        }
        picture.LookAt(part);
    }

    void Read(DeviceTexture& from, std::vector<Color32>& pixels) override {
        const Bitmap& picture = InMemory(from).Shown();
        // The caller's size decides how much is copied, so `pixels` must not be larger than the
        // picture.
        std::copy_n(picture.pixels->begin(), pixels.size(), pixels.begin());
    }

    void SetTarget(DeviceTexture* texture) override {
        if (!texture) FollowWindow();
        // FollowWindow may have replaced the screen, so its pointer is fetched after that call.
        target = texture ? InMemory(*texture).painting.get() : screen.get();
    }
    void Clear(Color32 color) override { target->Clear(color); }
    void Draw(const DrawMesh& mesh, DeviceTexture* from, BlendMode blend) override {
        target->Draw(mesh, from ? &InMemory(*from).Shown() : nullptr, blend);
    }

    // Only what has changed reaches the window.
    void Present() override {
        // Finishes before it asks for a window, so that waiting drawing is worked off without one,
        // too.
        std::vector<Painting::Area> areas = screen->Finish();
        if (!window) return;
        const Bitmap& shown = screen->Shown();
        // True at first and after PresentAnew: then the whole picture is copied once, whatever
        // Finish found.
        if (std::exchange(isLost, false)) areas = {{0, 0, shown.width, shown.height}};
        if (areas.empty()) return;
        SDL_Surface* onto = SDL_GetWindowSurface(window);
        // This surface borrows the pixels of `shown` and copies none, at four bytes a pixel. So it
        // is freed before the painting can change again.
        SDL_Surface* from = SDL_CreateRGBSurfaceWithFormatFrom(shown.pixels->data(), shown.width, shown.height, 32,
                                                               shown.width * 4, SDL_PIXELFORMAT_RGBA32);
        if (!onto || !from) throw std::runtime_error(std::string("the window shows nothing: ") + SDL_GetError());
        // A surface with alpha would be blended with the window's old content; this copies the
        // pixels as they are.
        SDL_SetSurfaceBlendMode(from, SDL_BLENDMODE_NONE);
        std::vector<SDL_Rect> places;
        for (const Painting::Area& area : areas) {
            places.push_back({area.x, area.y, area.width, area.height});
            // SDL writes the clipped rectangle back into the destination, so it gets a copy and
            // `places` stays intact for the update below.
            SDL_Rect destination = places.back();
            SDL_BlitSurface(from, &places.back(), onto, &destination);
        }
        SDL_FreeSurface(from);
        SDL_UpdateWindowSurfaceRects(window, places.data(), static_cast<int>(places.size()));
    }
    void PresentAnew() override { isLost = true; }

private:
    void FollowWindow() {
        int width = 1, height = 1;  // without a window, only textures are drawn into
        if (window) SDL_GetWindowSizeInPixels(window, &width, &height);
        // With the same size the painting stays, and with it what it remembers of its tiles.
        if (screen && screen->Shown().width == width && screen->Shown().height == height) return;
        screen = std::make_unique<Painting>(std::max(width, 1), std::max(height, 1));
        target = screen.get();
    }

    SDL_Window* window;
    bool isLost = true;
    std::unique_ptr<Painting> screen;
    // Owned by `screen` or by a texture. A texture must not go away while it is the target and
    // more is drawn.
    Painting* target = nullptr;
};

}  // namespace

std::unique_ptr<DrawDevice> MakeProcessorDevice(SDL_Window* window) {
    return std::make_unique<ProcessorDevice>(window);
}
