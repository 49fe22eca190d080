#include "engine/draw/Frame.h"

#include "engine/device/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"

namespace {

void DrawAll(Ptr<RenderTexture> screen) {
    Renderer::SetTarget(screen);
    Renderer::Clear({0, 0, 0, 1});
    for (const Ref<Camera>& camera : Camera::AllEnabled()) {
        if (camera->Clear == CameraClear::Color || camera->Clear == CameraClear::Sky)
            Renderer::Clear(camera->Background);
        Canvas::Draw(camera);
    }
    Canvas::Draw(nullptr);
}

}  // namespace

void Frame::Show() {
    if (!Renderer::HasWindow()) return;
    DrawAll(nullptr);
    Renderer::Present();
}

Ref<Texture> Frame::Capture() {
    Ref<RenderTexture> picture = RenderTexture::Create(Screen::Width(), Screen::Height());
    DrawAll(picture);
    return picture;
}

void Frame::Save(const std::string& path) { Files::Write(path, Capture()->ToPng()); }
