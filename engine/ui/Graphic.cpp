#include "engine/ui/Graphic.h"

#include "engine/ui/Canvas.h"

void Graphic::SetColor(const Color& newColor) { color = newColor; }
Ptr<Canvas> Graphic::GetCanvas() const { return Canvas::Of(GetNode()); }
void Graphic::ListFields(Fields& f) { f("color", color)("hitTarget", hitTarget); }
