/*
 * Gives other code one entry to the player's troops: it owns the controllers for the army, the
 * wounded, the soldiers' strength and the formations, hands them out by reference, and declares
 * the functions that open the troop screens. Server data enters through the overrides and the two
 * private push handlers.
 */
#pragma once
// The player's troops.

#include "app/KelBaseSystem.h"
#include "city/troops/ArmyController.h"
#include "city/troops/WoundedController.h"
#include "city/troops/formations/TroopController.h"

class BuildingLogic;
class SoldierStrengthController;

class TroopsSystem : public KelBaseSystem {
public:
    explicit TroopsSystem(KelSystemManager& manager);

    ArmyController& Army() { return *mArmy; }
    WoundedController& Wounded() { return *mWounded; }
    SoldierStrengthController& GetSoldierStrengthController() { return *mStrength; }  // strength/
    TroopController& Troop() { return *mTroop; }                                      // formations/

    // ---- screens (views/TroopViewEntries.cpp) ----
    void ShowTrainView(Ptr<BuildingLogic> logic);
    void ShowSpecialTrainView();
    void ShowPromoteView();
    void ShowTroopsInfoView();
    void ShowSoldierStrengthView(Ptr<BuildingLogic> logic);

    bool OnInitialize(const SFSObject* data) override;
    // Runs the same parsing as the first load, so whatever OnInitialize calls must bear being
    // repeated; its result is dropped here.
    void UpadteCriticalData(const SFSObject* data) override { OnInitialize(data); }
    void ParseSomeOtherInfo2(const SFSObject& data);  // from the login: his formations, and the reform's settings
    void OnAllSystemsLoaded() override;
    void OnAddPushCommandHandler() override;

private:
    void ReceiveArmyInfoUpdate(const SFSObject& data);
    void ReceiveArmyFood(const SFSObject& data);

    // Set in the constructor, which is why the accessors above dereference them without a null
    // check.
    Ref<ArmyController> mArmy;
    Ref<WoundedController> mWounded;
    Ref<SoldierStrengthController> mStrength;
    Ref<TroopController> mTroop;
};
