#pragma once
// Draws triangles into the window or into a texture, with the same result. Without a window it needs no video device.

#include "engine/draw/DrawMesh.h"
#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"

struct DeviceTexture;

// How a texture is drawn: without its colours, and halved so often. Drawn much smaller than it is, a picture would lose
// its thin lines and flicker as it moves. What changes while it is shown isn't halved, as that would take too long.
struct TextureLook {
    bool isGrey = false;
    int halvings = 0;
    auto operator<=>(const TextureLook&) const = default;
};

class Renderer {
public:
    static void Present();  // shows what was drawn

    // Everything is drawn there from now on; none: into the window.
    static void SetTarget(Ptr<RenderTexture> texture);
    static void Clear(const Color& color);
    // Without a texture it is plain colours.
    static void Draw(const DrawMesh& mesh, Ptr<Texture> texture, BlendMode blend = BlendMode::Alpha,
                     TextureLook look = {});
    // Whether nothing shines through it. What cameras draw into never counts as solid.
    static bool IsSolid(Texture& texture);

private:
    // The device's copy, brought up to date; none if the device refuses it.
    static DeviceTexture* Uploaded(Texture& texture, TextureLook look = {});
    static void Upload(Texture& texture, TextureLook look, std::unique_ptr<DeviceTexture>& copy);
};
