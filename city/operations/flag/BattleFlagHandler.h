#pragma once
// Flags that the player raises by spending horns. Each gives his troops a bonus for a while.

#include <string>
#include <vector>

#include "city/operations/BuildOperationBaseHandler.h"

class BattleFlagView;

struct BattleFlagData {
    int32_t Flag = 0;                        // index in the config; other functions use indexes in the list
    std::string Name, NameMax, Description;  // keys; NameMax is the name while it is locked
    std::string IconRes;
    int32_t UnlockLevel = 0, EffectId = 0;
    int32_t OriEffectValue = 0, EffectValue = 0;    // percent, before and after bonuses
    int32_t MaxEffectTime = 0;                      // seconds
    int32_t ActiveItemType = 0, ActiveItemNum = 0;  // its price; it is paid in horns, whatever the type says
};

struct BattleFlagModel {
    static constexpr int32_t cInvalidFlag = -1;

    std::vector<BattleFlagData> BattleFlagList;
    int32_t ActiveFlag = cInvalidFlag;
    int32_t EffectEndTime = 0;  // world seconds

    void GenBattleFlagList();
    void ApplyParas(const BuildingModel& building);  // sets prices, times and values for the building's level
    bool CheckFlagUnlock(int32_t flag, int32_t buildingLevel) const;
    static int32_t CalculateEffectValue(int32_t effect, int32_t originalValue);
    static float CaculateHeroGuradEffect();  // a fraction
};

class BuildOperationBattleFlagHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    BattleFlagModel FlagModel;

    void ShowBattleFlagView(Ptr<BuildingLogic> target);
    void ProcessActiveBattleFlag(int32_t flag);                  // raises it, or tells him where to get horns
    void UpdateActiveBattleFlag(int32_t flag, int64_t endTime);  // milliseconds

    void OnInitHandler() override { FlagModel.GenBattleFlagList(); }  // nobody reads it before the panel renews it
    void OnUpdate(float delta) override;

private:
    Ref<BattleFlagView> mBattleFlagView;
};
