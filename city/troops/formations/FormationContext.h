#pragma once
// The heroes, plane and soldiers that the player is selecting, and their totals. The march screen changes them, calls
// HandleUserModify, and watches the totals.

#include "city/troops/ArmyModel.h"
#include "city/troops/formations/MarchParams.h"
#include "engine/reactive/ReactiveCollection.h"
#include "engine/reactive/Subject.h"
#include "worldmap/marches/MarchContext.h"

class AirplaneInfo;
class HeroBehaviorMarchDataProvider;
class HeroCardInfo;
class IFormationContextInitializer;
struct MarchSoldierCount_BuffParam;
struct MarchTimeFunctionParam;

// How the soldiers were selected. It is sent to the server with the march.
enum class EnumFormationArmyStatusType : int32_t {
    Unknown = 0,
    UseFormationAndSuccess,
    UseFormationAndFail,
    HaveNotClickFormation,
    ActualCountLessThanSaved,
    TotalLeadershipNotEnough,
    ClickFormationSelfModified,
    DoesNotSaveArmy,
    UseFormationSomeHeroCannotUse,
    UseFormationPlaneCannotUse,
    HaveNotClickFormationButUseLast
};

NAMED_ENUM(EnumFormationModifiedBehavior, Init = 0, ClickFormation, AutoSelect, AddHero, RemoveHero, ChangeHero,
           AddPlane, RemovePlane, ChangePlane, SlideArmyCount, MarchArmyCountBuffChange, MarchArmyCountBuffInvalid)

struct FormationArmyData : Counted {
    FormationArmyData(Ref<ArmyModel> model, int32_t count) : Model(std::move(model)), CurrentCount(count) {}

    const Ref<ArmyModel> Model;
    int32_t CurrentCount;

    int32_t CheckAndResetMarchArmyNumber(const class FormationContext& context);  // limits it to the rest of the cap
};

struct FormationUserOpSnap {
    EnumFormationModifiedBehavior BehaviorType;
    std::string SnapshotString;  // JSON
};

class FormationContext : public IFormationContext {
public:
    // The player's own formations have the numbers between the first two.
    static constexpr int32_t FORMATION_AUTO_SELECTED = 0, LADDER_FORMATION_INDEX = 10, PEAK_BATTLE_FORMATION_INDEX = 20,
                             SINGLE_PVP_FORMATION_INDEX = 30, WORLD_ARENA_BATTLE_INDEX = 40;
    static constexpr int32_t TeamHeroSlots = 4;

    Ref<MarchParams> MarchParam;
    Ref<::HeroBehaviorMarchDataProvider> HeroBehaviorMarchDataProvider;
    int32_t MaxHeroSlots = 1;

    // ---- what is chosen ----
    ReactiveCollection<Ref<HeroCardInfo>> HeroList;
    ReactiveProperty<Ref<::AirplaneInfo>> AirplaneInfo;
    RefList<FormationArmyData> ArmyList;   // all available kinds, even if none are selected
    Subject<> ArmyCountChangedObservable;  // ArmyList was filled again or emptied
    EnumFormationArmyStatusType FormationArmyStatus = EnumFormationArmyStatusType::HaveNotClickFormation;

    // ---- what it comes to, with effects and without ----
    ReactiveProperty<int32_t> CurrentTotalSoldierCount, MaxTotalSoldierCountWithBuff, MaxTotalSoldierBasicValue;
    ReactiveProperty<int32_t> CanLoadResourceWithBuff, CanLoadResourceBasicValue;
    ReactiveProperty<int32_t> MarchTimeWithBuff, MarchTimeBasicValue;  // seconds
    ReactiveProperty<int64_t> CurrentPower;
    ReactiveProperty<int32_t> CurrentStamina;

    // ---- questions ----
    int32_t TotalSoldierCount() const override { return CurrentTotalSoldierCount.Value(); }
    int32_t TroopsCount() const override { return static_cast<int32_t>(ArmyList.size()); }
    const std::vector<FormationUserOpSnap>& Snapshots() const { return mSnapshots; }
    std::vector<std::string> GetHeroUids() const;
    bool IsExistHero(int32_t heroSpecId) const;
    int32_t GetCurrentMarchArmyNumberWithoutThisArmy(const std::string& armyId) const;
    OrderedMap<std::string, int32_t> GetBuffParamSelectedTroops() const;
    bool IsSoldierTotalCountValid() const { return GetMaxSoldierCount() >= TotalSoldierCount(); }
    static bool IsAirplaneOpen();

    // ---- what the player does ----
    void InitWithMarchParam(const Ref<MarchParams>& param);
    void HandleUserModify(EnumFormationModifiedBehavior type);
    void AutoSelect();  // alternately empties and fills the soldiers
    bool DoesAutoSelectEmpty() const;
    void OfferArmiesAnew();  // as at its beginning, while the heroes and the plane stay
    void TryUseSavedFormation(int32_t index);
    void SaveFormation(bool isOnlySaveHero, Callback<> onSaved = nullptr);
    Ref<MarchContext> BuildContext(EnumMarchMethodType marchMethod);  // also works without initialization

    // ---- for initializers ----
    // Returns a kind with the count that he may choose from; null: all at home.
    Function<Ref<ArmyModel>, const Ref<ArmyModel>&> OfferArmy;
    void UpdateContextWithInitializer(IFormationContextInitializer& initializer);
    void SortArmyList();

    // ---- the figures (FormationFigures.cpp) ----
    int32_t GetMaxSoldierCount() const;
    int32_t CalculateLoadWithBuff() const;  // for a field, in units of its resource
    void MaxSoldierCountBuffDebugLog() const;
    // These three show where a figure comes from. Nothing calls them.
    void DebugShowMaxSoldierCountBuffSource() const;
    void DebugShowResLoadBuffSource() const;
    void DebugShowMarchTimeBuffSource() const;

private:
    void RefreshArmyList(bool reset);  // true: selects nobody; false: as many as may march
    void ApplyValidFormationFromSavedData(int32_t index);
    void RecordSnapshot(EnumFormationModifiedBehavior type);

    MarchSoldierCount_BuffParam GenMarchSoldierBuffParam() const;
    MarchTimeFunctionParam GenMarchTimeParam() const;
    void RefreshMaxSoldierCount();
    void OfferArmies(IFormationContextInitializer& initializer);
    void CalculateValidCanLoadResource();
    void CalculateMarchTime();
    void CalculatePower();
    void CalculateStamina();

    bool mIsAutoSelected = true;  // the next AutoSelect empties the soldiers
    std::vector<FormationUserOpSnap> mSnapshots;
};
