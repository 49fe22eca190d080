#pragma once
// For workers, which may have no Texture.

#include <string>

struct SDL_Surface;

// Of a picture in SDL_PIXELFORMAT_RGBA32. Without filters: what is drawn, not photographed, becomes smaller by that,
// and is read in half the time.
std::string PngOf(const SDL_Surface& picture);
