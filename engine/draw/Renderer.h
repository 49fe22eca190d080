#pragma once
// Draws triangles into the window or into a texture, with the same result. Without a window it needs no video device.

#include "engine/draw/DrawMesh.h"
#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"

struct DeviceTexture;

class Renderer {
public:
    static void Present();  // shows what was drawn

    // Everything is drawn there from now on; none: into the window.
    static void SetTarget(Ptr<RenderTexture> texture);
    static void Clear(const Color& color);
    // Without a texture it is plain colours. Grey takes the colours out of the texture.
    static void Draw(const DrawMesh& mesh, Ptr<Texture> texture, BlendMode blend = BlendMode::Alpha, bool grey = false);
    // Whether nothing shines through it. What cameras draw into never counts as solid.
    static bool IsSolid(Texture& texture);

private:
    // The device's copy, brought up to date; none if the device refuses it.
    static DeviceTexture* Uploaded(Texture& texture, bool grey);
    static DeviceTexture* UploadedGrey(Texture& texture);
};
