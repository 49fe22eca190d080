#pragma once
// Data for a screen on which heroes are picked for seats: who can be picked, who is suitable, and what each adds.

#include <set>

#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/behaviour/HeroBehaviorFilterFactory.h"
#include "heroes/core/skills/HeroSkillCalculateSpec.h"

class AbsHeroBehaviorDataProvider : public Counted {
public:
    Function<HeroCards> SelectedHeroList;          // the screen's: those who are seated
    Ref<::UserBehaviorFilter> UserBehaviorFilter;  // may be none

    virtual HeroCards GetUsableHeroList() = 0;
    virtual SkillValues GetActivedEffectList(Ptr<HeroCardInfo> hero) = 0;
    virtual std::vector<std::string> GetRecommendHeroList();  // uuids
    // `seated` is the one who would leave the seat, or null.
    virtual bool HasSameSkillHero(Ptr<HeroCardInfo> seated, const HeroCardInfo& chosen);
    virtual std::set<SkillAddType> GetActiviedBaseSkill(Ptr<HeroCardInfo> seated) {
        return GetAllActiviedBaseSkill(seated, /*includeRTS=*/false);
    }
    // ---- when nobody can be picked ----
    virtual bool IsAllHeroListEmpty() const { return true; }  // false: there are some, but all have seats
    virtual std::string GetNoHeroTips() const;
    virtual void GoToGetHeroes();

    HeroCards GetSelectedHeroList() const { return SelectedHeroList(); }
    HeroCards FilterSelectedHeroList(Ptr<HeroCardInfo> hero) const;  // without this one; nobody calls it
    std::set<SkillAddType> GetAllActiviedBaseSkill(Ptr<HeroCardInfo> seated, bool includeRTS) const;
    std::set<EnumSpecializedSkillDirectiion> GetAllActiviedSpecSkill() const;                // nobody calls it
    int32_t SortHero(const Ref<HeroCardInfo>& hero1, const Ref<HeroCardInfo>& hero2) const;  // those who suit first
    // Adds the line of the hero's direction if the filter counts it, and returns its id; else 0.
    static int32_t AddActiviedSpecSkillWithHero(const HeroCardInfo& hero, const ::UserBehaviorFilter& filter,
                                                SkillValues& lines);

protected:
    HeroCards WithoutSelected(HeroCards heroes) const;
    HeroCards Offered(HeroCards heroes) const;  // without the selected, and sorted
    bool Counts(const BaseSkill& skill) const;
};

class HeroBehaviorMarchDataProvider : public AbsHeroBehaviorDataProvider {
public:
    HeroCards GetUsableHeroList() override;
    SkillValues GetActivedEffectList(Ptr<HeroCardInfo> hero) override;
    int32_t GetAllHeroLeadShip(const HeroCards& heroes) const;

    static SkillValues GetAllActivedEffectList(const HeroCards& heroes, const ::UserBehaviorFilter& filter,
                                               bool includeSpecSkill, bool includeLeadership);
    // The best skill of each kind that the filter counts, in its order.
    static SkillParams GeneralSkillCalculateNeedParams(const HeroCards& heroes, const ::UserBehaviorFilter& filter);
    static int32_t CalculateLeadShip(const HeroCards& heroes, const SkillParams& inputs);
};

class HeroBehaviorSinglePVPDataProvider : public HeroBehaviorMarchDataProvider {
public:
    HeroCards GetUsableHeroList() override;
};

class HeroEditFormationDataProvider : public HeroBehaviorMarchDataProvider {
public:
    HeroCards GetUsableHeroList() override;
};

class HeroBehaviorOfficerDataProvider : public AbsHeroBehaviorDataProvider {
public:
    EnumOfficer CurrentOfficer = EnumOfficer::IDLE;

    HeroCards GetUsableHeroList() override;
    std::vector<std::string> GetRecommendHeroList() override;
    SkillValues GetActivedEffectList(Ptr<HeroCardInfo> hero) override { return {}; }

private:
    std::set<int32_t> RecommendedKinds() const;
};

// The lines of a whole troop.
namespace TotalSkillValueDisplayProvider {
SkillValues GetDisplaySkillValueList(const MarchTargetInfo& target, const HeroCards& heroes, bool includeSpecSkill,
                                     bool includeLeadership);
SkillValues GetEditFormationDisplaySkillValueList(const HeroCards& heroes, bool includeSpecSkill = true,
                                                  bool includeLeadership = true);
}  // namespace TotalSkillValueDisplayProvider
