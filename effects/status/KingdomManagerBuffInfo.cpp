/*
 * Holds the kingdom's timed grants in two separate stores: buffs with effects, and the one
 * resource that the king has decreed. Updates write values and end times, and no timer removes an
 * entry that has expired. The readers compare each end with the world time instead, so a buff
 * stops counting by itself.
 */
#include "effects/status/KingdomManagerBuffInfo.h"

#include "engine/core/Log.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "worldmap/kingdom/KindomOfficerModel.h"

void KingdomManagerBuffInfo::UpdateActiveBuff(const SFSArray& buffs) {
    mActiveBuffs.clear();
    for (const SFSValue& each : buffs) Guard("a buff of the kingdom", [&] { AddBuff(each.As<SFSObject>()); });
}

void KingdomManagerBuffInfo::AddBuff(const SFSObject& buff) {
    const int64_t end = buff.EnsureGetLong("end_time") / DateTime::Second;
    // Noted before the check for effects, so that a buff without any can still be asked for by its
    // id.
    mEndTimes[buff.EnsureGetInt("buff_id")] = end;
    if (!buff.ContainsKey("effect")) return;
    // Each object maps effect numbers to values: {"73": 5} adds 5 under effect 73. Keys that
    // aren't numbers are skipped, and two buffs for one effect are both kept.
    for (const SFSValue& effects : buff.GetSFSArray("effect"))
        for (const SFSValue& value : effects.As<SFSObject>())
            if (auto effect = ParseNumber<int32_t>(value.Key()))
                mActiveBuffs[static_cast<GameEffect>(*effect)].push_back({value.ToInt(), end});
}

void KingdomManagerBuffInfo::UpdateResBuff(const SFSObject& officers) {
    if (!officers) return;
    officers.Take("resIndex", ResType);
    // The king's "time" is the end of the decreed resource. It runs on without a king.
    for (const SFSObject& officer : officers.GetSFSArray("officers").Objects())
        if (officer.EnsureGetUtfString("positionId") == OfficersModel::King) {
            ActiveResEndTime = static_cast<int32_t>(officer.EnsureGetLong("time") / DateTime::Second);
            break;
        }
}

void KingdomManagerBuffInfo::Clear() {
    ResType = -1;
    ActiveResEndTime = 0;
    mActiveBuffs.clear();
    mEndTimes.clear();
}

int64_t KingdomManagerBuffInfo::GetEndTimeById(int32_t buffId) const {
    const auto end = mEndTimes.find(buffId);
    return end == mEndTimes.end() ? 0 : end->second;
}

bool KingdomManagerBuffInfo::IsTakingEffect(int32_t id) const {
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    // Of the ids up to 100 only the decreed one can run. A higher one, such as 101, runs until its
    // noted end, and an unknown one ends at 0.
    return IsResourceBuff(id) ? id == ResType && now < ActiveResEndTime : now < GetEndTimeById(id);
}

EffectValue KingdomManagerBuffInfo::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    auto buffs = mActiveBuffs.find(effect);
    if (buffs == mActiveBuffs.end()) return {};
    double sum = 0;
    for (const KingdomActiveBuff& buff : buffs->second)
        if (buff.EndTime > TimeHelper::GetWorldTimestampInSec()) sum += buff.EffectValue;
    return EffectValue(sum);
}
