#pragma once
// Flat things as they are seen on the screen. `toPixels` leads from a thing's own points to the screen's pixels.

#include "engine/math/Rotation.h"

// Where a pixel lies on the thing. False when it is seen from the side, has no size or lies behind the camera there.
bool PointOnPlane(const Matrix& toPixels, Vector2 pixel, Vector2& point);

// Around the thing, in pixels; empty when a part of it lies behind the camera.
Rect BoundsOf(const Matrix& toPixels, const Rect& rect);
