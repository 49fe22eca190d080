/*
 * Puts a frame together in DrawAll: cameras that draw into textures come first, then those of the
 * screen, then the canvases that belong to no camera. Show() does this for the window, while
 * Capture() and Save() take the same path into a texture, so they work without a window.
 */
#include "engine/draw/Frame.h"

#include <algorithm>

#include "engine/device/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Window.h"
#include "engine/io/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"

namespace {

void DrawAll(Ptr<RenderTexture> screen) {
    std::vector<Ref<Camera>> cameras = Camera::AllEnabled();
    for (const Ref<Camera>& camera : cameras)  // what they draw may be shown on the screen
        if (camera->Target) camera->Render();
    // They have had their turn; left in, they would render twice.
    std::erase_if(cameras, [](const Ref<Camera>& camera) { return static_cast<bool>(camera->Target); });
    // Nobody sees those that lie below a full page.
    const auto fullPage = std::find_if(cameras.rbegin(), cameras.rend(),
                                       [](const Ref<Camera>& camera) { return Canvas::FillsScreen(camera); });
    // base() points one behind the camera found, so std::prev leads back to it and it stays: of A,
    // B and C with B filling the screen, only A goes.
    if (fullPage != cameras.rend()) cameras.erase(cameras.begin(), std::prev(fullPage.base()));
    Renderer::SetTarget(screen);
    Renderer::Clear({0, 0, 0, 1});
    for (const Ref<Camera>& camera : cameras) camera->Render();
    Canvas::Draw(nullptr);
}

}  // namespace

void Frame::Show() {
    if (!Window::IsOpen() || Window::IsHidden()) return;
    DrawAll(nullptr);
    Renderer::Present();
}

Ref<Texture> Frame::Capture() {
    Canvas::UpdateAll();  // as each frame does before Show()
    Ref<RenderTexture> picture = RenderTexture::Create(Screen::Width(), Screen::Height());
    DrawAll(picture);
    return picture;
}

void Frame::Save(const std::string& path) { Files::Write(path, Capture()->ToPng()); }
