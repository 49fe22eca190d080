#include "heroes/core/HeroSystem.h"

#include "city/operations/prison/PrisonViews.h"

void HeroSystem::ShowPrisonView() { PrisonView::Open(*this); }
