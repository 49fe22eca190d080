#pragma once
// Draws triangles into the window or into a texture, with the same result. Without a window it needs no video device.

#include "engine/draw/DrawMesh.h"
#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"

struct SDL_Texture;

class Renderer {
public:
    static void Present();  // shows what was drawn

    // Where everything goes from now on; none is the window.
    static void SetTarget(Ptr<RenderTexture> texture);
    static void Clear(const Color& color);
    // Without a texture it is plain colours. Grey takes the colours out of the texture.
    static void Draw(const DrawMesh& mesh, Ptr<Texture> texture, BlendMode blend = BlendMode::Alpha, bool grey = false);

private:
    friend class RenderTexture;  // reads itself back
    static SDL_Texture* Uploaded(Texture& texture, bool grey);
    static SDL_Texture* NewCopy(const Texture& texture, int access);
    static void Send(SDL_Texture* copy, const Texture& texture, const std::vector<Color32>& pixels, const Rect& part);
    static void Read(RenderTexture& texture);
};
