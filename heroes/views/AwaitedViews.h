#pragma once
// The views that HeroSystem opens and that don't stand yet. Each moves to a header of its own when it is built.

#include "engine/core/Unbuilt.h"
#include "heroes/core/HeroDefines.h"

class GetHeroView : public Counted {
public:
    static Ptr<GetHeroView> Open(const HeroCards& heroes) { return Unbuilt(); }
    void AddShowHero(const HeroCards& heroes) { Unbuilt(); }
};

struct HeroRecruitView {
    static void Open() { Unbuilt(); }
};

struct HeroRecycleView {
    static void Open() { Unbuilt(); }
};

struct HeroReplaceView {
    static void Open() { Unbuilt(); }
};
