#pragma once
// For workers, which may have no Texture.

#include <string>

struct SDL_Surface;

std::string PngOf(SDL_Surface& picture);  // throws when it can't be written
