#include "engine/ui/Clip.h"

void Mask::SetShowsGraphic(bool show) { showsGraphic = show; }
void Mask::ListFields(Fields& f) { f("showsGraphic", showsGraphic); }
