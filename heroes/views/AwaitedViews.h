#pragma once
// The views that HeroSystem opens and that don't stand yet. Each moves to a header of its own when it is built.

#include "engine/core/Unbuilt.h"
#include "heroes/core/HeroDefines.h"

class HeroOfficer;
class HeroSkill;

class GetHeroView : public Counted {
public:
    static Ptr<GetHeroView> Open(const HeroCards& heroes) { return Unbuilt(); }
    void AddShowHero(const HeroCards& heroes) { Unbuilt(); }
};

struct HeroSpecializedSkillsChooseView {
    static void Open(HeroCardInfo& hero) { Unbuilt(); }
};

struct HeroSpecializedSkillsUpgradeView {
    static void Open(HeroCardInfo& hero) { Unbuilt(); }
};

class HeroAwakeSkillBookListView {
public:
    static Ptr<HeroAwakeSkillBookListView> Open(HeroCardInfo& hero) { return Unbuilt(); }
};

struct HeroTalentSkillInfoAlert {
    static void Open(HeroSkill& skills) { Unbuilt(); }
};

struct HeroAwakeView {
    static void Open(HeroCardInfo& hero, bool showEffect) { Unbuilt(); }
};

struct HeroArmBindView {
    static void Open(HeroCardInfo& hero) { Unbuilt(); }
};

struct HeroGuardView {
    static void Open() { Unbuilt(); }
};

struct OfficeView {
    static void Open() { Unbuilt(); }
};

struct OfficeDetailView {
    static void Open(HeroOfficer& officer) { Unbuilt(); }
};

struct OfficeUpgradeView {
    static void Open(HeroOfficer& officer) { Unbuilt(); }
};

struct OfficeGainEffectView {
    static void Open() { Unbuilt(); }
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
