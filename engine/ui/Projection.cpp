/*
 * Relates points of a flat thing, at z = 0 in its own space, to pixels through a perspective
 * matrix, in both directions.
 */
#include "engine/ui/Projection.h"

#include <cmath>

bool PointOnPlane(const Matrix& to, Vector2 pixel, Vector2& point) {
    // Two lines of the plane meet in the point: its x seen as the pixel's x, its y as the pixel's y.
    const auto& m = to.m;
    // Multiplying pixel.x = (m00 x + m01 y + m03) / (m30 x + m31 y + m33) out gives a x + b y = c;
    // the row for pixel.y gives d x + e y = f.
    double a = m[0][0] - pixel.x * m[3][0], b = m[0][1] - pixel.x * m[3][1], c = pixel.x * m[3][3] - m[0][3];
    double d = m[1][0] - pixel.y * m[3][0], e = m[1][1] - pixel.y * m[3][1], f = pixel.y * m[3][3] - m[1][3];
    double size = a * e - b * d;
    // The lines are parallel, so there is no single point, and `point` stays as it was.
    if (std::abs(size) < 1e-12) return false;
    point = {static_cast<float>((c * e - b * f) / size), static_cast<float>((a * f - c * d) / size)};
    return m[3][0] * point.x + m[3][1] * point.y + m[3][3] > 0;
}

Rect BoundsOf(const Matrix& to, const Rect& rect) {
    const auto& m = to.m;
    Vector2 min{INFINITY, INFINITY}, max{-INFINITY, -INFINITY};
    for (const float x : {rect.x, rect.XMax()})
        for (const float y : {rect.y, rect.YMax()}) {
            const float depth = m[3][0] * x + m[3][1] * y + m[3][3];
            if (depth <= 0) return {};  // behind the camera
            const float pixelX = (m[0][0] * x + m[0][1] * y + m[0][3]) / depth,
                        pixelY = (m[1][0] * x + m[1][1] * y + m[1][3]) / depth;
            min = LowCorner(min, {pixelX, pixelY});
            max = HighCorner(max, {pixelX, pixelY});
        }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}
