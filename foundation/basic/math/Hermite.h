#pragma once
// A curve through points, each with a direction and a weight, which is the speed there. A place on it is a number from
// 0 to section(): the segment, and the part of it.
//
//   Hermite curve = Hermite::Create({Hermite::Item::Create(p, direction, weight), ...});
//   curve.Build(false);
//   curve.GetValue(0.5f)->point
//
// Only tests use it.

#include <optional>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/math/Vector.h"

class Hermite {
public:
    struct Item {
        Vector3 point, tangent;
        float weight = 0;
        static Item Create(const Vector3& p, const Vector3& t, float w) { return {p, t.Normalized(), w}; }
    };
    using integral = Function<float, float>;

    // No segments stand before Build.
    static Hermite Create(std::vector<Item> items);
    static Hermite Create(const std::vector<float>& floats);  // seven for an item: point, tangent, weight

    void AddItem(const Item& item);  // also builds the curve anew
    void Clear();
    bool Build(bool close);  // false for fewer than two items
    // Sets the weights for which the curve bends evenly; they count from the next Build on. False for fewer than two
    // items, or three if the curve is closed.
    bool Smooth();

    // Up to one beyond the end it is the end; up to one before the start, the first segment goes on. Then none.
    std::optional<Item> GetValue(float U) const;
    std::vector<Item> GetPath(int32_t details) const;
    std::vector<Vector3> ToPath(int32_t details) const;
    float GetLegth(float fromU, float toU) const;
    // The place at a distance along the curve; below 0 backwards.
    float GetTargetU(float fromU, float offset, float precision, float arcPrecision) const;

    // The area under a function, and the place up to which it reaches an area.
    static float RomBerg(float a, float b, float precision, const integral& function);
    static float ArctoU(float a, float b, float fArcLength, const integral& function, float precision,
                        float arcPrecision);

    bool isClose() const { return mIsClosed; }
    const std::vector<Item>& itemList() const { return mItems; }
    int32_t section() const { return static_cast<int32_t>(mSegments.size()); }

private:
    struct Pair {
        Vector3 A, B, C, D;  // the factors of u³, u², u and 1
        Pair(const Item& from, const Item& to);
        Item GetValue(float U) const;
    };
    integral SpeedOf(int32_t segment) const;
    float PlaceAhead(int32_t segment, float start, float distance, float precision, float arcPrecision) const;
    float PlaceBehind(int32_t segment, float start, float distance, float precision, float arcPrecision) const;

    bool mIsClosed = false;
    std::vector<Item> mItems;
    std::vector<Pair> mSegments;
};
