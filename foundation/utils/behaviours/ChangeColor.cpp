/*
 * Lays a tinted copy of a shared material over the renderer's own and pulses its alpha in real
 * time. StartChangeColor builds the pair and starts the routine. The routine's end and a disabling
 * both go through OnDisable, where mIsFlashing lets the clean-up run once for each flash.
 */
#include "foundation/utils/behaviours/ChangeColor.h"

#include "engine/time/Clock.h"

namespace {
constexpr int pulses = 2;
constexpr double pulseSeconds = 1;
constexpr float darkest = 0.2f, brightest = 0.4f;
}  // namespace

void ChangeColor::StartChangeColor() {
    Ref<IOutsideMaterialInterface> outside = mOutsideMaterial.Lock();
    if (!mRenderer) mRenderer = Get<WorldRenderer>();
    if (mIsFlashing || !IsOn() || !mRenderer || !outside) return;
    Ref<Material> flash = outside->GetChangeColorMaterial();
    if (!flash) return;
    flash = flash->Copy();
    mOwnMaterial = mRenderer->SharedMaterial();
    if (mOwnMaterial) flash->SetMainTexture(mOwnMaterial->MainTexture());
    mRenderer->SetSharedMaterials({mOwnMaterial, flash});
    mIsFlashing = true;
    StartRoutine(Flash(), "flash");
}

Routine ChangeColor::Flash() {
    // Index 1 is the overlay, by the order in which StartChangeColor lists the two.
    Ref<Material> flash = mRenderer->SharedMaterials()[1];
    for (int pulse = 0; pulse < pulses; ++pulse) {
        const double start = Clock::RealTime();
        for (double passed = 0; passed < pulseSeconds; passed = Clock::RealTime() - start) {
            // Rises from 0 to 1 at mid-pulse and falls back: 0.25 s gives min(0.25, 0.75) * 2 =
            // 0.5, an alpha of 0.3.
            const double share = std::min(passed, pulseSeconds - passed) * 2 / pulseSeconds;
            flash->SetColor("_TintColor", {1, 1, 1, Lerp(darkest, brightest, static_cast<float>(share))});
            co_await Wait::Frame();
        }
    }
    OnDisable();  // gives the renderer its own look back
}

// The renderer and its provider are kept, so that a unit taken from the pool can flash again.
void ChangeColor::OnDisable() {
    if (!std::exchange(mIsFlashing, false)) return;
    StopRoutine("flash");
    if (mRenderer) mRenderer->SetSharedMaterials({std::exchange(mOwnMaterial, nullptr)});
}
