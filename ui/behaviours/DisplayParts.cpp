#include "ui/behaviours/DisplayParts.h"

void CellSliderImage::OnStart() { ShowCells(); }

void CellSliderImage::OnRectChanged() {
    RawImage::OnRectChanged();
    ShowCells();
}

void CellSliderImage::ShowCells() {
    if (!_slider) _slider = GetNode()->GetAbove<Slider>();
    if (!_slider) return;
    Rect part = TextureRect();
    part.width = static_cast<float>(_slider->Value());
    SetTextureRect(part);
}
