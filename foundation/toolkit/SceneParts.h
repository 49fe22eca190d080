#pragma once
// Small parts of scenes, and the arrow that points to what lies outside the view. Only tests use them.

#include "engine/object/Node.h"

class WorldRenderer;

// Where on the screen's edge an arrow to a place in the world stands, in the points of a rectangle of the window, and
// how many degrees it is turned from pointing upwards. Both are zero while the place is on the screen.
Vector2 GetArrowScreenPosition(Ptr<Node> parentRect, const Vector3& selfPos, const Vector3& targetPos,
                               float& arrowRotateAngle);

// Thin walls from each child to the next.
class GeneratePolygonWalls : public Component {
public:
    void Generate();
};

// The size of a map, in cells.
class MapGrids : public Component {
public:
    int32_t mMapSizeWidth = 45, mMapSizeHeight = 45;

    void ChangeSize(int32_t width, int32_t height);  // none of them may be 0
    void ListFields(Fields& f) override { f("mapSizeWidth", mMapSizeWidth)("mapSizeHeight", mMapSizeHeight); }
};

// Shows a scene's renderers by the graphics quality: 0 high, 1 medium, 2 low.
class PerformenceController : public Component {
public:
    struct EffectObject {
        Ref<WorldRenderer> renderer;
        bool bHigh = true, bMedium = true, bLow = true;
        void ListFields(Fields& f);
    };
    std::vector<EffectObject> effectObjList;

    void ChangePerformenceType(int32_t pType);
    void ListFields(Fields& f) override { f("effectObjList", effectObjList); }
};
