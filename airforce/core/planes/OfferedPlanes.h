#pragma once
// Planes that the player doesn't own: those lent for a while, and those that the shop sells.

#include "airforce/core/AirplaneInfo.h"

// It brings its own equipment, components and research, and counts only as a march's plane.
class LimitTimeAirplaneInfo : public AirplaneInfo {
public:
    explicit LimitTimeAirplaneInfo(const SFSObject& data);

    int32_t Qulity = 0;
    int32_t ExperienceId = -1;  // as marches name it
    OrderedMap<int32_t, Ref<AfScienceModel>> DictScienceEffectModel;

    void SetLimitTime(int64_t end) { mEndTime = end; }
    int64_t GetLimitTime() const { return mEndTime; }  // milliseconds; 0 or less: never
    bool CanUse() const;

private:
    int64_t mEndTime = 0;
};

class AfLimitTimeExperienceCtrl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;

    // Marches and formations name a trial plane by its type and this.
    static constexpr int32_t ExperienceAirplaneFlag = 1000;
    static bool IsExperienceAirplaneId(int32_t id) { return id > ExperienceAirplaneFlag; }
    static int32_t GetExperienceAirplaneSpecId(int32_t id) {
        return IsExperienceAirplaneId(id) ? id - ExperienceAirplaneFlag : id;
    }

    Ref<LimitTimeAirplaneInfo> AddLimitTimeAirplane(const SFSObject& data);
    RefList<LimitTimeAirplaneInfo> AddLimitTimeAirplanes(const SFSArray& planes);
    void RemoveLimitTimeAirplane(int32_t airplaneId) { mPlanes.Remove(airplaneId); }
    void RemoveAllLimitTimeAirplane() { mPlanes.Clear(); }
    bool HadLimitTimeAirplane(int32_t airplaneId) const { return mPlanes.Has(airplaneId); }  // also when over

    // ---- only those that can be used ----
    Ref<LimitTimeAirplaneInfo> GetExperienceAirplaneInfo(const std::string& id) const;
    RefList<LimitTimeAirplaneInfo> GetLimitTimeAirplaneList(
        std::optional<EnumAirplaneMarchState> marchState = {}) const;

private:
    OrderedMap<int32_t, Ref<LimitTimeAirplaneInfo>> mPlanes;
};

// The two lists of the plane shop, as they were at the last reply.
class AirSupportControl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseFromServer(const SFSObject& data);
    const RefList<AirplaneInfo>& GetMyAirplaneInfoListV2() const { return ltMyAirplaneV2; }
    const RefList<AirplaneInfo>& GetShopAirplaneInfoListV2() const { return ltShopAirplaneV2; }

private:
    void ResetShopAirplaneV2();

    RefList<AirplaneInfo> ltMyAirplaneV2, ltShopAirplaneV2;
};
