/*
 * Joins points by cubic segments, then evaluates and measures the curve. Build turns neighbouring
 * items into the polynomials that all reading goes through. Smooth solves a linear system for the
 * weights but changes the items alone, so it takes effect with the next Build. Lengths come from
 * integrating the speed numerically; a place at a distance is found by walking over whole segments
 * and then halving an interval within the one where the distance ends.
 */
#include "foundation/basic/math/Hermite.h"

namespace {

// An equation for each weight: before[i] * w[i - 1] + diagonal[i] * w[i] + after[i] * w[i + 1] = sum[i]. The
// neighbours of the first and the last weight are each other.
struct WeightEquations {
    std::vector<float> before, diagonal, after, sum;
};

// Needs at least two equations, and takes them by value because it overwrites them. Rows are never
// swapped: with tangents of length 1, the diagonal of 4 or 2 outweighs its neighbours, which are
// at most 1 in size, so no division by zero arises.
std::vector<float> Solve(WeightEquations equations) {
    auto& [before, diagonal, after, sum] = equations;
    const int n = static_cast<int>(sum.size());
    // Eliminates the weight of each row from the rows below. The last weight remains in all of them: `end` holds its
    // factors, and `bottom` is the factor of row i's weight in the last row. For the last row but one, the next weight
    // is also the last one, so both factors add up.
    std::vector<float> end(n);
    end[0] = before[0] + (n == 2 ? after[0] : 0);
    float bottom = after[n - 1] + (n == 2 ? before[n - 1] : 0);
    for (int i = 0; i < n - 1; ++i) {
        const float lastRowFactor = bottom / diagonal[i];
        diagonal[n - 1] -= lastRowFactor * end[i];
        sum[n - 1] -= lastRowFactor * sum[i];
        if (i == n - 2) break;
        // The last row has its own factor for the last weight but one, which joins when the
        // elimination is about to reach that column: with n = 4, at i = 1.
        bottom = (i == n - 3 ? before[n - 1] : 0) - lastRowFactor * after[i];
        const float nextRowFactor = before[i + 1] / diagonal[i];
        diagonal[i + 1] -= nextRowFactor * after[i];
        end[i + 1] = (i == n - 3 ? after[i + 1] : 0) - nextRowFactor * end[i];
        sum[i + 1] -= nextRowFactor * sum[i];
    }

    std::vector<float> weights(n);
    weights[n - 1] = sum[n - 1] / diagonal[n - 1];
    for (int i = n - 2; i >= 0; --i) {
        // In the last row but one, the next weight is the last one, which `end` already covers;
        // taking it here too would subtract it twice.
        const float next = i == n - 2 ? 0 : after[i] * weights[i + 1];
        weights[i] = (sum[i] - next - end[i] * weights[n - 1]) / diagonal[i];
    }
    return weights;
}

}  // namespace

Hermite Hermite::Create(std::vector<Item> items) {
    Hermite curve;
    curve.mItems = std::move(items);
    return curve;
}

Hermite Hermite::Create(const std::vector<float>& f) {
    Hermite curve;
    // Numbers left over after the last full seven are ignored.
    for (size_t i = 0; i + 7 <= f.size(); i += 7)
        curve.mItems.push_back(Item::Create({f[i], f[i + 1], f[i + 2]}, {f[i + 3], f[i + 4], f[i + 5]}, f[i + 6]));
    return curve;
}

void Hermite::AddItem(const Item& item) {
    mItems.push_back(item);
    Build(mIsClosed);
}

void Hermite::Clear() {
    mItems.clear();
    mSegments.clear();
}

bool Hermite::Build(bool close) {
    // Kept even if the build fails, so that AddItem goes on with the same choice once there are
    // enough items.
    mIsClosed = close;
    if (mItems.size() < 2) return false;
    mSegments.clear();
    for (size_t i = 1; i < mItems.size(); ++i) mSegments.emplace_back(mItems[i - 1], mItems[i]);
    if (close) mSegments.emplace_back(mItems.back(), mItems.front());
    return true;
}

// The second derivatives agree at every joint, and are zero at the ends of an open curve.
bool Hermite::Smooth() {
    const int n = static_cast<int>(mItems.size());
    if (n < (mIsClosed ? 3 : 2)) return false;
    WeightEquations equations{std::vector<float>(n), std::vector<float>(n, 4.0f), std::vector<float>(n),
                              std::vector<float>(n)};
    for (int i = 0; i < n; ++i) {
        const bool first = !mIsClosed && i == 0, last = !mIsClosed && i == n - 1;
        const Item& item = mItems[i];
        // At an open end the item stands in for its missing neighbour, so the difference of points
        // below spans just the one segment.
        const Item& previous = first ? item : mItems[(i + n - 1) % n];
        const Item& next = last ? item : mItems[(i + 1) % n];
        equations.before[i] = first ? 0 : Dot(item.tangent, previous.tangent);
        equations.after[i] = last ? 0 : Dot(item.tangent, next.tangent);
        // A second derivative of zero at an open end gives 2 * T1 + T2 = 3 * P, hence 2 instead of
        // 4.
        if (first || last) equations.diagonal[i] = 2;
        // Equal second derivatives on both sides of a joint mean T0 + 4 * T1 + T2 = 3 * (next -
        // previous). The dot product with the item's tangent makes this vector equation a single
        // one for the weights, so it is met along the tangent.
        equations.sum[i] = 3 * Dot(item.tangent, next.point - previous.point);
    }
    const std::vector<float> weights = Solve(std::move(equations));
    for (int i = 0; i < n; ++i) mItems[i].weight = weights[i];
    return true;
}

Hermite::Pair::Pair(const Item& from, const Item& to) {
    const Vector3 P = to.point - from.point, T1 = from.tangent * from.weight, T2 = to.tangent * to.weight;
    // Chosen so that U = 0 gives the first point with derivative T1, and U = 1 the second point
    // with derivative T2: A + B + C = P and 3A + 2B + C = T2.
    A = P * -2 + T1 + T2;
    B = P * 3 - T1 * 2 - T2;
    C = T1;
    D = from.point;
}

Hermite::Item Hermite::Pair::GetValue(float U) const {
    const Vector3 derivative = A * (3 * U * U) + B * (2 * U) + C;
    return {A * (U * U * U) + B * (U * U) + C * U + D, derivative.Normalized(), derivative.Length()};
}

std::optional<Hermite::Item> Hermite::GetValue(float U) const {
    // From -1 to 0, the first segment is extended beyond its start.
    if (mSegments.empty() || !(U > -1 && U < static_cast<float>(section()) + 1)) return {};
    // The cast cuts towards zero, so -0.5 falls into segment 0 and is evaluated there at -0.5.
    const int32_t k = static_cast<int32_t>(U);
    return k == section() ? mSegments.back().GetValue(1) : mSegments[k].GetValue(U - static_cast<float>(k));
}

std::vector<Hermite::Item> Hermite::GetPath(int32_t details) const {
    std::vector<Item> path;
    // A segment leaves out its end, as the next one starts there: two segments with 4 details give
    // 8 items, and the end of the curve makes 9.
    for (const Pair& pair : mSegments)
        for (int32_t i = 0; i < details; ++i)
            path.push_back(pair.GetValue(static_cast<float>(i) / static_cast<float>(details)));
    if (section() >= 2) path.push_back(mSegments.back().GetValue(1));
    return path;
}

std::vector<Vector3> Hermite::ToPath(int32_t details) const {
    std::vector<Vector3> points;
    for (const Item& item : GetPath(details)) points.push_back(item.point);
    return points;
}

// ---- lengths ----

Hermite::integral Hermite::SpeedOf(int32_t segment) const {
    // The function holds its own copy of the segment, so it doesn't depend on mSegments staying as
    // it is.
    return [pair = mSegments[segment]](float u) { return pair.GetValue(u).weight; };
}

float Hermite::GetLegth(float fromU, float toU) const {
    const float end = static_cast<float>(section());
    fromU = std::clamp(fromU, 0.0f, end);
    toU = std::clamp(toU, fromU, end);
    // Rounding up and taking one off keeps an end on a joint in the segment before it: up to 2.0,
    // the last is segment 1. For an empty range at a joint, last is below first and the length is
    // 0.
    const int32_t first = static_cast<int32_t>(fromU), last = static_cast<int32_t>(std::ceil(toU)) - 1;
    float length = 0;
    for (int32_t k = first; k <= last; ++k)
        length += RomBerg(k == first ? fromU - static_cast<float>(first) : 0,
                          k == last ? toU - static_cast<float>(last) : 1, 0.0001f, SpeedOf(k));
    return length;
}

float Hermite::GetTargetU(float fromU, float offset, float precision, float arcPrecision) const {
    fromU = std::clamp(fromU, 0.0f, static_cast<float>(section()));
    // At the very end this is one past the last segment; PlaceAhead then returns the end at once,
    // and PlaceBehind steps back into the last segment.
    const int32_t segment = static_cast<int32_t>(fromU);
    const float start = fromU - static_cast<float>(segment);
    return offset > 0 ? PlaceAhead(segment, start, offset, precision, arcPrecision)
                      : PlaceBehind(segment, start, -offset, precision, arcPrecision);
}

float Hermite::PlaceAhead(int32_t segment, float start, float distance, float precision, float arcPrecision) const {
    for (; segment < section(); ++segment) {
        const float length = RomBerg(start, 1, precision, SpeedOf(segment));
        if (distance <= length)
            return static_cast<float>(segment) + ArctoU(start, 1, distance, SpeedOf(segment), precision, arcPrecision);
        distance -= length;
        start = 0;
    }
    return static_cast<float>(section());
}

float Hermite::PlaceBehind(int32_t segment, float start, float distance, float precision, float arcPrecision) const {
    if (segment == section()) return PlaceBehind(segment - 1, 1, distance, precision, arcPrecision);
    for (; segment >= 0; --segment) {
        const float length = RomBerg(0, start, precision, SpeedOf(segment));
        // The distance is measured back from `start`, but ArctoU measures from the segment's
        // beginning, hence length - distance. On the unit circle of eight segments, Pi / 4 back
        // from 1.5 uses up half of segment 1 and ends at 0.5.
        if (distance <= length)
            return static_cast<float>(segment) +
                   ArctoU(0, 1, length - distance, SpeedOf(segment), precision, arcPrecision);
        distance -= length;
        start = 1;
    }
    return 0;
}

float Hermite::RomBerg(float a, float b, float precision, const integral& function) {
    constexpr int Rounds = 16;  // 32,768 points: a precision that isn't reached by then never is
    float T[Rounds + 1], S[Rounds], C[Rounds], R[Rounds];  // by trapezoids, then by ever better combinations of these
    const float h = b - a;
    T[0] = h / 2 * (function(a) + function(b));
    // The check against Rounds below is what ends this loop at the latest, and it keeps the
    // indices within the arrays.
    for (int i = 1;; ++i) {
        const int points = 1 << (i - 1);
        const float step = h / static_cast<float>(points);
        float sum = 0;
        // Just the midpoints between the earlier points are new; averaging their sum with the last
        // trapezoid result halves the step without evaluating the old points again.
        for (int j = 0; j < points; ++j) sum += function(a + step * (static_cast<float>(j) + 0.5f));
        T[i] = (step * sum + T[i - 1]) / 2;
        if (std::fabs(T[i] - T[i - 1]) <= precision || i == Rounds) return T[i];
        S[i - 1] = (4 * T[i] - T[i - 1]) * (1.0f / 3);
        if (i >= 2) C[i - 2] = (16 * S[i - 1] - S[i - 2]) * (1.0f / 15);
        if (i < 3) continue;
        R[i - 3] = (64 * C[i - 2] - C[i - 3]) * (1.0f / 63);
        // The first R has no predecessor, so it is compared with the newest C.
        if (std::fabs(R[i - 3] - (i == 3 ? C[1] : R[i - 4])) <= precision) return R[i - 3];
    }
}

// Halves the interval until the area fits or the interval is tiny. This relies on a function that
// isn't negative, as a speed is, so that the area grows with the upper limit.
float Hermite::ArctoU(float a, float b, float fArcLength, const integral& function, float precision,
                      float arcPrecision) {
    while (std::fabs(a - b) >= 0.000001f) {
        const float middle = (a + b) / 2;
        const float length = RomBerg(a, middle, precision, function);
        if (std::fabs(fArcLength - length) < arcPrecision) return middle;
        if (length < fArcLength) {
            a = middle;
            // The next area is measured from the new `a`, so the part already covered has to come
            // off.
            fArcLength -= length;
        } else {
            b = middle;
        }
    }
    return b;
}
