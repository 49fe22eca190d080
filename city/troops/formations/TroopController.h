#pragma once
// The player's saved formations and teams, and the rules for all formations: Systems().Troops()->Troop().

#include "app/KelBaseSystem.h"
#include "city/troops/formations/SavedMarchFormationInfo.h"
#include "config/types/ArmyType.h"

class ArmyModel;
class MarchContext;
class MarchParams;
class TroopsSystem;

class TroopController : public KelSystemController<TroopsSystem> {
public:
    using KelSystemController::KelSystemController;
    // The most kinds that are selected automatically for a march. Nothing else depends on it.
    static constexpr int32_t MAX_ARMY_TYPE_COUNT = 35;

    // Teams: null until they are fetched, or set by their events.
    Ref<SavedMarchFormationInfo> LadderFormationInfo, PeakBattleFormationInfo, WorldArenaFormationInfo,
        SmileFormationInfo;
    // Never null, but may be empty. The page fills an empty team with his strongest heroes.
    Ref<SavedMarchFormationInfo> SinglePVPFormationInfo = Make<SavedMarchFormationInfo>();

    // ---- what the server keeps. Callbacks run after a good reply only ----
    void HandleTroopFormationData(const SFSArray& formations);
    Ptr<SavedMarchFormationInfo> TryGetSavedFormation(int32_t index) const { return mFormations.Get(index); }
    bool IsHaveFormation() const;
    void RequestSaveMarchFormationsV2(const FormationContext& context, bool onlySaveHero, Callback<> onSaved);
    void RequestLadderFormation(Callback<> onKnown);
    void RequestPeakBattleFormation(Callback<> onKnown);
    void SaveEventTeam(const std::string& command, const MarchContext& march, int64_t power, Callback<> onSaved);

    // ---- who may march ----
    static bool CheckDistinationCanTroopArmyType(Ptr<BaseTileModel> tile, ArmyType type);
    static std::vector<ArmyType> GetDestinationCanTroopArmyTypes(Ptr<BaseTileModel> tile);
    static std::optional<std::string> AcceptedTroopNames(Ptr<BaseTileModel> tile);   // none if it accepts all
    static int64_t MarchSortValue(const ArmyModel& army, const MarchParams& march);  // the highest are selected first
    static RefList<ArmyModel> PrepareArmyList(const MarchParams& march);  // those at home who may go, best first
    void UpdateArmyList(FormationContext& context);  // fills its ArmyList with as many of them as fit

    // ---- how many, and what they carry ----
    static int32_t GetMarchValueByTrainField();  // soldiers in one march, before effects
    static int64_t GetMaxSoldier();              // with effects, but without heroes
    float GetLoadWithBuff(const ArmyModel& army, int32_t num, const FormationContext& formation);
    // Call it whenever heroes may have improved.
    void ForgetCachedHeroes() {
        mCachedHeroes.clear();
        mCachedLoadBuffValue = 0;
    }

private:
    void RequestTeam(const char* command, void (SavedMarchFormationInfo::*parse)(const SFSObject&),
                     Ref<SavedMarchFormationInfo> TroopController::* team, Callback<> onKnown);
    float GetLoadBuffByHero(const RefList<HeroCardInfo>& heroList);

    OrderedMap<int32_t, Ref<SavedMarchFormationInfo>> mFormations;
    RefList<HeroCardInfo> mCachedHeroes;  // those whose bonus on the load is kept below
    float mCachedLoadBuffValue = 0;
};
