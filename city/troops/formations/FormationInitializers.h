#pragma once
// What a formation begins with: a guess for a target on the map, or one that was kept.

#include "engine/core/Ref.h"

class FormationContext;
class MarchParams;
class SavedMarchFormationInfo;

// Called in this order; the soldiers' cap is known before the last.
class IFormationContextInitializer : public Counted {
public:
    static Ref<IFormationContextInitializer> For(const MarchParams& param);

    virtual void InitHeroes(FormationContext& context) = 0;
    virtual void InitAirPlane(FormationContext& context) = 0;
    virtual void InitArmies(FormationContext& context) = 0;
};

// With as much of it as the player has now. Without a formation, no soldier is chosen.
class SavedFormationInitializer : public IFormationContextInitializer {
public:
    explicit SavedFormationInitializer(Ref<SavedMarchFormationInfo> formation, bool isUseFormationMode = false)
        : mSavedMarchFormationInfo(std::move(formation)), IsUseFormationMode(isUseFormationMode) {}

    void InitHeroes(FormationContext& context) override;
    void InitAirPlane(FormationContext& context) override;
    void InitArmies(FormationContext& context) override;

protected:
    Ref<SavedMarchFormationInfo> mSavedMarchFormationInfo;
    bool IsUseFormationMode;  // it is to march: who is busy stays out, and the cap holds

private:
    static void RepairArmyCountWithMaxSoldierCount(FormationContext& context);
};
