#pragma once
// What a component is to its canvas. A class declares it once, for itself and all derived classes:
//
//   static constexpr UiPart InCanvas = UiPart::Graphic;

#include <cstdint>

enum class UiPart : uint8_t { None, Graphic, Canvas, AlphaGroup, Clip, MeshEffect, Layout };
