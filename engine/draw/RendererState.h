#pragma once
// The state behind Renderer; only for this folder.

#include <SDL.h>

#include <map>

#include "engine/draw/Renderer.h"
#include "engine/draw/devices/DrawDevice.h"

// The device's copies of a texture. The device has a new number at each start.
struct TextureUpload {
    std::map<TextureLook, std::unique_ptr<DeviceTexture>> copies;  // those that were drawn; none: the device refuses it
    bool hasChanged = false;  // since it was first drawn, as films do in each frame
    uint64_t deviceNumber = 0;

    DeviceTexture* Plain() const {
        const auto found = copies.find(TextureLook());
        return found == copies.end() ? nullptr : found->second.get();
    }
};

struct RendererState {
    SDL_Window* window = nullptr;
    std::unique_ptr<DrawDevice> device;
    uint64_t deviceNumber = 0;
    double eventsTaken = 0;     // when the window's events were last taken, in real time
    uint64_t drawingCount = 0;  // tells textures whether something was drawn since they were read back

    static RendererState& Get();
    static bool IsStarted();
    ~RendererState() { End(); }
    void OpenWindow(const std::string& title, int width, int height);
    void Begin();  // with a new device, also after the system has lost the old one; textures are sent to it again

private:
    void End();
};
