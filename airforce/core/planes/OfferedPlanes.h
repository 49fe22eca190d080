#pragma once
// The planes that are lent to the player for a while, and the lists of the plane shop.

#include "airforce/core/AirplaneInfo.h"

// A trial plane. It has its own equipment, components and research, and its effects only count for its march.
class LimitTimeAirplaneInfo : public AirplaneInfo {
public:
    explicit LimitTimeAirplaneInfo(const SFSObject& data);

    int32_t Qulity = 0;         // among planes on trial; an offer of less can't replace it
    int32_t ExperienceId = -1;  // its id in marches
    OrderedMap<int32_t, Ref<AfScienceModel>> DictScienceEffectModel;

    void SetLimitTime(int64_t end) { mEndTime = end; }  // nobody calls it
    int64_t GetLimitTime() const { return mEndTime; }   // milliseconds; 0 or less: never
    bool CanUse() const;

private:
    void ReadEquipment(const SFSArray& pieces);
    void ReadResearch(const SFSArray& sciences);
    void ReadComponents(const SFSArray& components);

    int64_t mEndTime = 0;
};

class AfLimitTimeExperienceCtrl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;

    // In marches and formations, the id of a trial plane is its type plus this number.
    static constexpr int32_t ExperienceAirplaneFlag = 1000;
    static bool IsExperienceAirplaneId(int32_t id) { return id > ExperienceAirplaneFlag; }
    static int32_t GetExperienceAirplaneSpecId(int32_t id) {
        return IsExperienceAirplaneId(id) ? id - ExperienceAirplaneFlag : id;
    }

    // All ids below are the planes' types, without that number.
    Ref<LimitTimeAirplaneInfo> AddLimitTimeAirplane(const SFSObject& data);
    RefList<LimitTimeAirplaneInfo> AddLimitTimeAirplanes(const SFSArray& planes);     // nobody calls it
    void RemoveLimitTimeAirplane(int32_t airplaneId) { mPlanes.Remove(airplaneId); }  // nobody calls it
    void RemoveAllLimitTimeAirplane() { mPlanes.Clear(); }
    // Even if it has ended; nobody calls it.
    bool HadLimitTimeAirplane(int32_t airplaneId) const { return mPlanes.Has(airplaneId); }

    // ---- only those that can be used ----
    Ref<LimitTimeAirplaneInfo> GetExperienceAirplaneInfo(const std::string& id) const;
    RefList<LimitTimeAirplaneInfo> GetLimitTimeAirplaneList(
        std::optional<EnumAirplaneMarchState> marchState = {}) const;

private:
    OrderedMap<int32_t, Ref<LimitTimeAirplaneInfo>> mPlanes;
};

// The two lists of the plane shop, from the last reply.
class AirSupportControl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseFromServer(const SFSObject& data);
    const RefList<AirplaneInfo>& GetMyAirplaneInfoListV2() const { return mMyPlanes; }
    const RefList<AirplaneInfo>& GetShopAirplaneInfoListV2() const { return mShopPlanes; }

private:
    void ResetShopAirplaneV2();

    RefList<AirplaneInfo> mMyPlanes, mShopPlanes;
};
