#pragma once
// How a formation is filled at first: with a suggestion for a target on the map, or from a saved one.

#include "engine/core/Ref.h"

class FormationContext;
class MarchParams;
class SavedMarchFormationInfo;

// The functions are called in this order; the cap for soldiers is known before InitArmies.
class IFormationContextInitializer : public Counted {
public:
    static Ref<IFormationContextInitializer> For(const MarchParams& param);

    virtual void InitHeroes(FormationContext& context) = 0;
    virtual void InitAirPlane(FormationContext& context) = 0;
    virtual void InitArmies(FormationContext& context) = 0;
};

// Uses as much of a saved formation as the player has now. Without one, no soldiers are selected.
class SavedFormationInitializer : public IFormationContextInitializer {
public:
    explicit SavedFormationInitializer(Ref<SavedMarchFormationInfo> formation, bool isUseFormationMode = false)
        : mFormation(std::move(formation)), mIsForMarch(isUseFormationMode) {}

    void InitHeroes(FormationContext& context) override;
    void InitAirPlane(FormationContext& context) override;
    void InitArmies(FormationContext& context) override;

protected:
    Ref<SavedMarchFormationInfo> mFormation;
    bool mIsForMarch;  // true: it is going to march, so busy heroes are left out, and the cap applies

private:
    bool SelectSavedArmies(FormationContext& context) const;  // false: some of the saved soldiers aren't at home
    static void RepairArmyCountWithMaxSoldierCount(FormationContext& context);
};
