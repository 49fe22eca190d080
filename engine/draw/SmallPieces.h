#pragma once
// Triangles as drawing in software can take them; for the files of this folder.

#include "engine/draw/DrawMesh.h"

bool HasTriangleLargerThan(const DrawMesh& mesh, float area);  // in pixels
// Leaves what the screen shows, in pieces that fit into squares. Quads that the renderer only copies stay whole.
void CutToSquares(DrawMesh& mesh, float side, Vector2 screen);

// A quad that shows less than a texel along one axis would be filled with its plain colour. It gets the whole texel.
bool HasQuadWithinTexel(const DrawMesh& mesh, Vector2 texture);  // with the texture's size
void ShowWholeTexels(DrawMesh& mesh, Vector2 texture);
