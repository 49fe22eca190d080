/*
 * Copies the slider's value into the texture rectangle's width at start and on a resize; a change
 * of the value alone isn't noticed.
 */
#include "ui/behaviours/DisplayParts.h"

void CellSliderImage::OnStart() { ShowCells(); }

void CellSliderImage::OnRectChanged() {
    RawImage::OnRectChanged();
    ShowCells();
}

void CellSliderImage::ShowCells() {
    if (!mSlider) mSlider = GetNode()->GetAbove<Slider>();
    if (!mSlider) return;
    Rect part = TextureRect();
    part.width = static_cast<float>(mSlider->Value());
    SetTextureRect(part);
}
