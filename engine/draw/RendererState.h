#pragma once
// What stands behind Renderer; for the files of this folder.

#include <SDL.h>

#include "engine/draw/Renderer.h"

// A texture's copies where the renderer draws from. They end with the renderer, which has a new number at each start.
struct TextureUpload {
    SDL_Texture* plain = nullptr;
    SDL_Texture* grey = nullptr;
    uint64_t renderer = 0;

    TextureUpload() = default;
    TextureUpload(const TextureUpload&) = delete;
    ~TextureUpload();
};

struct RendererState {
    SDL_Window* window = nullptr;
    SDL_Surface* surface = nullptr;  // without a window; everything is drawn into textures then
    SDL_Renderer* sdl = nullptr;
    bool inSoftware = false;  // no graphics card does it
    uint64_t number = 0;
    uint64_t drawings = 0;  // counted, so that textures know when they were read back

    static RendererState& Get();
    static bool IsStarted();
    ~RendererState() { End(); }
    void OpenWindow(const std::string& title, int width, int height);
    void OpenSurface();

private:
    void Begin();
    void End();
};
