#pragma once
// The player's statuses: until when each of them lasts, in world seconds. Some are shields, whose end he is warned of.

#include <unordered_map>

#include "engine/core/Ref.h"

class KelSystemManager;

class GameEffectStatuses : public Counted {
public:
    static constexpr int32_t PLAYER_PROTECTED_TIME1 = 500000, PLAYER_PROTECTED_TIME6 = 500005;  // shields
    static constexpr int32_t NEW_PLAYER_PROTECTED = 500009, LORD_SKILL_PROTECTED = 501051;

    explicit GameEffectStatuses(KelSystemManager& manager) : mManager(manager) {}

    void AddOrUpdateStatus(int32_t status, double end);
    double GetStatusEndTime(int32_t status) const;  // 0 for an unknown one
    double GetProtectedStateEndTime() const;        // of the protection that lasts longest
    bool IsActivedStatus(int32_t status) const;
    void FinishStatus(int32_t status);
    void FinishStatus_AllPlayerProtected();

protected:
    void ForgetStatuses();

private:
    int32_t LatestShield() const;
    void WarnOfShieldEnd();
    void ReportShieldEnd(int32_t status);

    KelSystemManager& mManager;
    std::unordered_map<int32_t, double> mStatusEnds;
};
