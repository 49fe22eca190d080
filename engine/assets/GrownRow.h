#pragma once
// Rows of lists whose templates are open, so that their parts grow when code binds them (Bind.h): these stand side by
// side instead of in a column.

#include "engine/object/Node.h"

// Puts the grown parts in lines of this width and makes the row as high as they need, in its template, too. Returns
// true if anything has moved: earlier copies still have the old places.
bool PlaceAsRow(Ptr<Node> row, float width);
