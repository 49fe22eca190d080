/*
 * Remembers for each status the second at which it ends, and calls it active while that lies ahead
 * of the world's time. Nothing runs when a status ends; the comparison just turns false. Statuses
 * are set and finished through AddOrUpdateStatus, which for shields also plans the phone's notice
 * anew and reports the end to the server.
 */
#include "effects/GameEffectStatuses.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "engine/math/Round.h"
#include "foundation/basic/logging/FileStreamLogger.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"

namespace {

constexpr int64_t warnedAheadSeconds = 600;  // before a shield ends

// The shields' ids have to follow one another without gaps, since this check and the loops below
// run from the first to the last.
bool IsShield(int32_t status) {
    return status >= GameEffectStatuses::PLAYER_PROTECTED_TIME1 && status <= GameEffectStatuses::PLAYER_PROTECTED_TIME6;
}

}  // namespace

void GameEffectStatuses::AddOrUpdateStatus(int32_t status, double end) {
    // A negative end is stored as 0, which reads the same as a status that was never set.
    mStatusEnds[status] = std::max(end, 0.0);
    FileStreamLogger::Instance().LogFormat(LoggerCategory::UILoad, "AddStatus:{0}:{1}", status, end);
    if (!IsShield(status)) return;
    // Comes after the new end is stored, because the notice is planned from the stored ends of all
    // shields.
    WarnOfShieldEnd();
    ReportShieldEnd(status);
}

double GameEffectStatuses::GetStatusEndTime(int32_t status) const {
    auto end = mStatusEnds.find(status);
    return end == mStatusEnds.end() ? 0 : end->second;
}

double GameEffectStatuses::GetProtectedStateEndTime() const {
    // A new player's protection and the shields are separate statuses, and the one that lasts
    // longer decides.
    return std::max(GetStatusEndTime(NEW_PLAYER_PROTECTED), GetStatusEndTime(LatestShield()));
}

// The one that ends last; the first one if there is none.
int32_t GameEffectStatuses::LatestShield() const {
    int32_t latest = PLAYER_PROTECTED_TIME1;
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield)
        if (GetStatusEndTime(shield) > GetStatusEndTime(latest)) latest = shield;
    return latest;
}

bool GameEffectStatuses::IsActivedStatus(int32_t status) const {
    // In the very second of its end, a status is no longer active.
    return GetStatusEndTime(status) > TimeHelper::GetWorldTimestampInSec();
}

void GameEffectStatuses::FinishStatus(int32_t status) {
    // An unknown status is left out, so no entry is made for it. A known one keeps its entry with
    // the end 0.
    if (mStatusEnds.count(status)) AddOrUpdateStatus(status, 0);
}

void GameEffectStatuses::ForgetStatuses() {
    // The ends must be gone first, so that the call below finds no shield and only cancels.
    mStatusEnds.clear();
    WarnOfShieldEnd();  // takes the notice back
}

void GameEffectStatuses::FinishStatus_AllPlayerProtected() {
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield) FinishStatus(shield);
}

// ---- the warning ----

// One notice on the phone, ten minutes before the last shield ends, or at its end when less is left.
void GameEffectStatuses::WarnOfShieldEnd() {
    using NotifyIdProviderFactory::OtherNotifyIdProvider;
    constexpr int32_t firstItem = 200408, lastItem = 200413;  // shields whose own reminders this replaces
    Ptr<NotificationSystem> notifications = mManager.Notification();
    if (notifications == nullptr) return;
    NotifyCtrl& phone = notifications->GetNotifyCtrl();
    // All possible notices are cancelled first, since the last shield may now be another one and
    // its old notice has another id.
    for (int32_t item = firstItem; item <= lastItem; ++item) phone.CancelQueueNotify(OtherNotifyIdProvider(item));
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield)
        phone.CancelQueueNotify(OtherNotifyIdProvider(shield));
    const int32_t latestShield = LatestShield();
    const int64_t secondsLeft = Truncate64(GetStatusEndTime(latestShield)) - TimeHelper::GetWorldTimestampInSec();
    // With no shield left, the cancelling above was all there is to do.
    if (secondsLeft < 1) return;
    // With 3600 seconds left the notice comes after 3000. With 500 left, ten minutes ahead is
    // already past, so it comes after 500, at the end itself.
    phone.SendNotification(OtherNotifyIdProvider(latestShield), Lang::GetString("protecttimeout"),
                           secondsLeft > warnedAheadSeconds ? secondsLeft - warnedAheadSeconds : secondsLeft);
}

void GameEffectStatuses::ReportShieldEnd(int32_t status) {
    // This is about the shield that was just set, not the one that ends last. Finishing a shield
    // sets its end to 0 and so sends no report.
    const int64_t secondsLeft = Truncate64(GetStatusEndTime(status)) - TimeHelper::GetWorldTimestampInSec();
    Ptr<NetSystem> net = mManager.Net();
    if (secondsLeft < 1 || net == nullptr) return;
    net->SendClientDebugCommand(Format("Shield TimeOut {0}", status),
                                Format("total left: {0} , and {1} seconds before the shield expires (10 min before)",
                                       secondsLeft, secondsLeft - warnedAheadSeconds));
}
