#pragma once
// Putting heroes on guard posts. An area has up to four, numbered from 1; research opens all but the first.

#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"

struct ScienceConfigLine;

class HeroBehaviorGuardDataProvider : public AbsHeroBehaviorDataProvider {
public:
    EnumHeroGuradArea CurrentDepartment = EnumHeroGuradArea::AREA_None;

    HeroCards GetUsableHeroList() override;
    bool HasUsableHero() const;  // cheaper than the whole list
    SkillValues GetActivedEffectList(Ptr<HeroCardInfo> hero) override;
    std::vector<std::string> GetRecommendHeroList() override { return {}; }  // all who are offered suit

private:
    bool CanGuard(const Ref<HeroCardInfo>& hero) const;
};

class HeroGuardHandler : public Counted {
public:
    static constexpr int32_t BaseSlotNum = 1, MaxSlotNum = 4;
    void OnMade() override { SetCurrentDepartment(EnumHeroGuradArea::AREA_ECONOMICS); }

    Ref<HeroBehaviorGuardDataProvider> BehaviorDataProvider;  // of the current area

    EnumHeroGuradArea CurrentDepartment() const { return BehaviorDataProvider->CurrentDepartment; }
    void SetCurrentDepartment(EnumHeroGuradArea area);
    static int32_t GetUnlockHeroGuardSlotNum(EnumHeroGuradArea area);
    // None when all posts are open.
    static Ptr<const ScienceConfigLine> GetNeedScience2UnlockAreaSlot(EnumHeroGuradArea area);

    // ---- of the current area ----
    int32_t GetIdleGuardSlotId() const;  // -1 when all four are taken
    HeroCards Get2GuardHeroList() const { return BehaviorDataProvider->GetUsableHeroList(); }
    SkillValues GetCurrentGuardEfffectValueList() const;
    void DoGarrison2GuardArea(int32_t stationIndex, const std::string& heroUuid, const std::string& oldHeroUuid,
                              Callback<bool> onResponse) const;
    static void DoRemoveFromGuardArea(const std::string& heroUuid, Callback<bool> onResponse);
};
