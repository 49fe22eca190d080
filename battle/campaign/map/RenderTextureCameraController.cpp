/*
 * Gives a second camera a render texture sized to the screen when it wakes, then copies the main
 * camera's zoom and depth range to it on each update while it is on.
 */
#include "battle/campaign/map/RenderTextureCameraController.h"

#include "engine/device/Screen.h"
#include "engine/math/Round.h"

// The template's texture only marks that the camera draws into one: its size depends on the screen.
void RenderTextureCameraController::OnWake() {
    if (!RTCamera || !RTCamera->Target) return;
    // With a factor of 0.5, a screen of 1920 by 1080 gives a texture of 960 by 540; fractions are
    // cut off.
    RTCamera->Target = RenderTexture::Create(Truncate32(mSamplerFactor * static_cast<float>(Screen::Width())),
                                             Truncate32(mSamplerFactor * static_cast<float>(Screen::Height())));
}

void RenderTextureCameraController::OnUpdate() {
    // While it is off nothing is copied, so the first update after it is switched on brings it
    // level.
    if (!RTOnOff() || !ObserverCamera) return;
    RTCamera->SetZoom(ObserverCamera->Zoom());
    RTCamera->Near = ObserverCamera->Near;
    RTCamera->Far = ObserverCamera->Far;
}

bool RenderTextureCameraController::RTOnOff() const { return RTCamera && RTCamera->GetNode()->IsActive(); }

void RenderTextureCameraController::SetRTOnOff(bool on) {
    if (RTCamera) RTCamera->SetActive(on);
}

void RenderTextureCameraController::ListFields(Fields& f) {
    f("samplerFactor", mSamplerFactor)("observerCamera", ObserverCamera)("rtCamera", RTCamera);
}
