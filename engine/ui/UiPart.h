#pragma once
// What a component is to its canvas. Such a class says so once for itself and whatever derives from it:
//
//   static constexpr UiPart InCanvas = UiPart::Graphic;

#include <cstdint>

enum class UiPart : uint8_t { None, Graphic, Canvas, AlphaGroup, Clip, MeshEffect, Layout };
