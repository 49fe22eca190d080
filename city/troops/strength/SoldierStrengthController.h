#pragma once
// Each barracks has steps that strengthen its troops for crystals. Levels and prices come only from the server.

#include "app/KelBaseSystem.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/ArmsViewTables.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"

class TroopsSystem;
enum class EnumBuildingType : int32_t;

class SoldierStrengthModel : public Counted {
public:
    explicit SoldierStrengthModel(const Soldier_StrengthConfigLine& row) : Config(row) {}

    const Soldier_StrengthConfigLine& Config;
    int32_t scienceLv = 0, scienceMaxLv = 0;
    std::string para1, para2, nextPara2;  // effects, and their values now and at the next level: 1|2

    // ---- what the next level needs ----
    std::string buildCondition;           // kind of building plus level: 423025|...
    std::string scienceCondition;         // other steps plus level: 100105|...
    std::string resCondition;             // resource;amount
    int32_t itemNeed = 0, itemCount = 0;  // an item's id, and how many of it
    int32_t CrystalCost() const;          // CrystalCost and ItemCost include effects
    int32_t ItemCost() const;
    std::string UnmetBuildingText() const;  // the first building whose level is too low; empty: none

    void ParseFromServer(const SFSObject& data);
    bool IsMax() const { return scienceLv >= scienceMaxLv; }
    std::string Name() const;
    Relationshiptype_Enum Relation() const;
};

// An effect's value as a fraction, from the last step that had it.
struct StrengthEffectValue {
    int32_t modelId = 0;
    float currentValue = 0, nextValue = 0;
};

class SoldierStrengthController : public KelSystemController<TroopsSystem> {
public:
    using KelSystemController::KelSystemController;

    OrderedMap<std::string, Ref<SoldierStrengthModel>> Datas;
    Subject<int32_t> DatasObservable;  // new levels have arrived
    bool HasData = false;              // nothing reads it
    bool SoldierStrengthenReformSwitch = false;
    int32_t SoldierStrengthenReformShowLv = 0;  // the reform's benefits are shown from this level on

    Ptr<SoldierStrengthModel> GetSoldierStrengthModel(const std::string& id) const { return Datas.Get(id); }
    RefList<SoldierStrengthModel> ModelsOf(EnumBuildingType barracks, Relationshiptype_Enum relation) const;
    StrengthEffectValue GetEffectValueByKey(GameEffect effect) const { return mEffects.Get(effect); }
    static bool IsResEnough(const SoldierStrengthModel& model);

    void ParsePushInit(const SFSObject& data);
    void SendSoldierStrengthData(Callback<> onData);
    // `uuid`: the item that it uses, or empty.
    void DoStrength(const Ref<SoldierStrengthModel>& model, const std::string& uuid, Callback<> onSucceeded,
                    Callback<> onFailed);

private:
    void ParseReply(const SFSObject& reply);
    void NoteEffectValues(const SoldierStrengthModel& model);
    static void GameEffectUpdate(const std::string& para1, const std::string& para2);

    OrderedMap<GameEffect, StrengthEffectValue> mEffects;
};

SoldierStrengthController& TroopStrength();
