#pragma once
// Cuts what is drawn with a material to its _MinX, _MinY, _MaxX and _MaxY, on a screen of that height in pixels.

#include "engine/draw/DrawMesh.h"
#include "engine/draw/Material.h"

inline void CutToEdges(DrawMesh& mesh, const Material& material, float screenHeight) {
    const Vector2 min{material.GetFloat("_MinX"), material.GetFloat("_MinY")},
        max{material.GetFloat("_MaxX"), material.GetFloat("_MaxY")};
    if (min == max) return;  // never set
    const float top = screenHeight - max.y, bottom = screenHeight - min.y;
    mesh.CutTo(ConvexArea({{min.x, top}, {max.x, top}, {max.x, bottom}, {min.x, bottom}}));
}
