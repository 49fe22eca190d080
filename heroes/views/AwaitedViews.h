#pragma once
// The views that HeroSystem opens and that don't stand yet. Each moves to a header of its own when it is built.

#include "engine/core/Unbuilt.h"
#include "heroes/core/HeroDefines.h"

class HeroOfficer;
class HeroSkill;

struct HeroViewContainerView {
    static void Open() { Unbuilt(); }
};

class HeroInfoView {
public:
    static Ptr<HeroInfoView> Open(const HeroCards& cardList, int32_t enterCardIndex,
                                  EnumHeroCardMiddleStyle cardStyle) {
        return Unbuilt();
    }
    static Ptr<HeroInfoView> Open(HeroCardInfo& cardInfo) { return Unbuilt(); }
    static Ptr<HeroInfoView> OpenForEnemy(HeroCardInfo& cardInfo) { return Unbuilt(); }
};

class HeroPromotionView : public Counted {
public:
    enum class Tab { Level, Star, Skill };
    static Ptr<HeroPromotionView> Open(HeroCardInfo& hero, Tab tab) { return Unbuilt(); }
    void DoUpgradeStarAni() { Unbuilt(); }
    void DoUpgradeLevelAni(int32_t levels) { Unbuilt(); }
};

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
