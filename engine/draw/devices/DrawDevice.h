#pragma once
// What draws: a graphics card, or the processor where there is none. Only for engine/draw/.

#include <memory>

#include "engine/draw/DrawMesh.h"
#include "engine/draw/Material.h"

struct SDL_Window;

// A texture as the device keeps it, to draw from or into.
struct DeviceTexture {
    virtual ~DeviceTexture() = default;
};

class DrawDevice {
public:
    virtual ~DrawDevice() = default;

    // None when the device refuses it; SDL_GetError says why. Pixels are those of a whole texture, the top row first.
    virtual std::unique_ptr<DeviceTexture> NewTexture(int width, int height, bool smooth,
                                                      std::vector<Color32> pixels) = 0;
    virtual std::unique_ptr<DeviceTexture> NewTarget(int width, int height, bool smooth) = 0;
    virtual void Send(DeviceTexture& to, const std::vector<Color32>& pixels, const Rect& part) = 0;
    virtual void Read(DeviceTexture& from, std::vector<Color32>& pixels) = 0;

    virtual void SetTarget(DeviceTexture* target) = 0;  // none: the window
    virtual void Clear(Color32 color) = 0;
    virtual void Draw(const DrawMesh& mesh, DeviceTexture* from, BlendMode blend) = 0;  // none: in its colours alone
    virtual void Present() = 0;
    virtual void PresentAnew() {}  // the system has lost the window's picture
};

// None without a card, unless SDL_RENDER_DRIVER names a driver: then it is used, also if it only emulates one.
std::unique_ptr<DrawDevice> MakeCardDevice(SDL_Window* window);
std::unique_ptr<DrawDevice> MakeProcessorDevice(SDL_Window* window);  // a window, or none
