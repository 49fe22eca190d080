#pragma once
// A plane with its seats, slots, cores and board: the player's own, one on offer, or another player's. Creating or
// filling one doesn't change the player's data.

#include <array>

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/core/fittings/AfScience.h"
#include "airforce/core/fittings/Components.h"
#include "airforce/core/fittings/Pilots.h"
#include "airforce/core/planes/AirplaneCoreInfo.h"
#include "airforce/core/planes/PlaneEffects.h"

struct AirplaneConfigInfo {
    int32_t ID = -1;
    std::string IDStr;
    EnumPlaneType PlaneType = EnumPlaneType::None;
    Ptr<const Air_Force_PlaneConfigLine> ConfigLine;

    bool ResetData(int32_t id);  // whether there is such a plane
};

struct AirplaneSyncInfo {
    ReactiveProperty<EnumAirplaneState> State;
    ReactiveProperty<EnumAirplaneMarchState> StateMarch;
    EnumAirplaneGuardType GuardType = EnumAirplaneGuardType::enNone;  // the zone that it can guard; enCommon: both
    ReactiveProperty<int32_t> AirplanePower, Level{1}, Star{1}, Exp;
    ReactiveProperty<bool> D;  // it is the default for marches

    void UpdateData(const SFSObject& data);
};

// A seat or slot. Without `Airplane` it only shows its content.
template <class Position, class Content>
struct AirplaneSlotInfo : Counted {
    AirplaneSlotInfo(Position pos, Ref<Content> content) : Pos(pos), Info(std::move(content)) {}

    Weak<AirplaneInfo> Airplane;
    const Position Pos;
    ReactiveProperty<Ref<Content>> Info;
    ReactiveProperty<bool> IsUnlock{true};
    bool ClickEnable = false;  // so far all can be pressed, as each belongs to a plane
};
using AirplaneEquipSlotInfo = AirplaneSlotInfo<AirplaneEquipPos, AirplaneEquipInfo>;
using AirplanePilotSlotInfo = AirplaneSlotInfo<EnumAirplanePilotPos, PilotInfo>;

class AirplaneInfo : public ItemPresenterInfo {
public:
    static constexpr int32_t CoreNum = 5, LevelForCores = 50;

    AirplaneInfo();
    explicit AirplaneInfo(int32_t id) : AirplaneInfo() { SetType(id); }
    explicit AirplaneInfo(const std::string& id);
    explicit AirplaneInfo(const SFSObject& data) : AirplaneInfo() { ParseFrom(data); }

    bool InitSucced = false;  // the id is valid
    AirplaneConfigInfo Config;
    AirplaneSyncInfo SyncInfo;
    std::string ExchangeID;  // of the pack that sells it; empty unless the shop lists it
    std::array<AirplaneCoreInfo, CoreNum> CoreInfos;
    ReactiveProperty<PlaneAttributeInfo> PlaneAttrInfo;
    ReactiveProperty<RefList<AirforceComponentInfo>> ListComponentInfo;
    ReactiveProperty<RefList<AfScienceModel>> ListScienceSkill, ListScienceEffectModel;  // its skills; what has a value
    mutable PlaneEffects::Summary EffectSummary;

    std::string Name() const override;
    void ParseFrom(const SFSObject& data);
    void UpdateData(const SFSObject& data);
    void UpdateCoreData(const SFSObject& data);

    // ---- marches ----
    bool IsIdle() const { return SyncInfo.StateMarch.Value() == EnumAirplaneMarchState::enDocking; }
    void GoMarching() { SetMarchState(EnumAirplaneMarchState::enMarching); }
    void MarchingBack() { SetMarchState(EnumAirplaneMarchState::enDocking); }

    // ---- pilots; none empties the seat ----
    const RefList<AirplanePilotSlotInfo>& GetPilotSlotInfoList() const { return mPilotSlots; }
    RefList<PilotInfo> GetPilotInfoList() const;  // of open seats
    void UpdatePilotSlotDict(int32_t pos, const Ref<PilotInfo>& pilot);
    std::span<const Pilot_GroupConfigLine* const> GetPilotGroupConfigList() const;
    int32_t GetPilotPosUnlockStar(EnumAirplanePilotPos pos) const;

    // ---- equipment; none empties the slot ----
    const RefList<AirplaneEquipSlotInfo>& GetEquipSlotInfoList() const { return mEquipSlots; }
    RefList<AirplaneEquipInfo> GetEquipList() const;  // includes locked slots
    void UpdateEquipSlotDict(int32_t pos, const Ref<AirplaneEquipInfo>& piece);
    void RefreshEquipSlotUnlock();
    int32_t GetSeriesEquipCount(std::string_view serie) const;   // in any slot
    int32_t GetSerieCountBySerie(std::string_view serie) const;  // in open ones
    bool IsExclusiveEffectActive(std::string_view serie) const;

    // ---- attributes, components and research ----
    PlaneAttributeInfo GetPlaneAttribute(const RefList<PilotInfo>& pilots, bool getNextLevel = false) const;
    void RefreshPlaneAttrInfo();
    void ResetComponentList(RefList<AirforceComponentInfo> list);
    void RefreshSciences();               // both lists, from the player's research
    AfEffects GetSciencesEffect() const;  // as researched, without any bonus

    // ---- levels and stars ----
    Ptr<const Plane_UpstarConfigLine> StarRow() const;
    Ptr<const Tetris_BoardConfigLine> BoardRow() const;
    int32_t GetStarEffectValue(GameEffect effect) const;
    int32_t GetExtraPilotSlotCount() const { return GetStarEffectValue(GameEffect::PLANE_UNLOCK_DRIVER_VACANCY); }
    // Nobody calls it: the board's own rows have these cells (BoardRow).
    int32_t GetExtraPluginSlotCount() const { return GetStarEffectValue(GameEffect::PLANE_ADD_VACANCY); }
    // Per cent, for its research and its series.
    int32_t GetScienceExtraEffectValue() const { return GetStarEffectValue(GameEffect::ADD_AIR_FORCE_SCIENCE_EFFECT); }
    int32_t GetEquipExtraEffectValue() const { return GetStarEffectValue(GameEffect::ADD_AIR_FORCE_EQUIP_EFFECT); }
    // If its level rose by so many, would it be the highest one that `star` allows, or even higher?
    bool IsMaxLv(int32_t addLv, int32_t star = AIR_PLANE_STAR_MAX) const;
    bool IsBeyondMaxLv(int32_t addLv, int32_t star) const;                          // nobody calls it
    bool IsMaxStar(int32_t addStar) const;                                          // the same for its stars
    bool IsBeyondMaxStar(int32_t addStar) const { return IsMaxStar(addStar - 1); }  // 0: it has the highest
    bool IsCanUnlockCore() const {
        return SyncInfo.Level.Value() >= LevelForCores && SyncInfo.Star.Value() >= AIR_PLANE_STAR_MAX;
    }
    bool IsAnyCoreUnlock() const;

private:
    void SetType(int32_t id);
    void SetMarchState(EnumAirplaneMarchState state);
    void ReadPilots(const SFSArray& pilots);
    int32_t SpecialValueOf(const AfScienceModel& skill) const;

    RefList<AirplanePilotSlotInfo> mPilotSlots;
    RefList<AirplaneEquipSlotInfo> mEquipSlots;
};
