// Until when GameEffectGeneralProvider's statuses last. Some of them are shields, whose end the player is warned of.

#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/math/Round.h"
#include "foundation/basic/logging/FileStreamLogger.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"

namespace {

constexpr int64_t warnedAheadSeconds = 600;  // before a shield ends

bool IsShield(int32_t status) {
    return status >= GameEffectGeneralProvider::PLAYER_PROTECTED_TIME1 &&
           status <= GameEffectGeneralProvider::PLAYER_PROTECTED_TIME6;
}

}  // namespace

void GameEffectGeneralProvider::AddOrUpdateStatus(int32_t status, double end) {
    mStatusEnds[status] = std::max(end, 0.0);
    FileStreamLogger::Instance().LogFormat(LoggerCategory::UILoad, "AddStatus:{0}:{1}", status, end);
    if (!IsShield(status)) return;
    WarnOfShieldEnd();
    ReportShieldEnd(status);
}

double GameEffectGeneralProvider::GetStatusEndTime(int32_t status) const {
    auto end = mStatusEnds.find(status);
    return end == mStatusEnds.end() ? 0 : end->second;
}

double GameEffectGeneralProvider::GetProtectedStateEndTime() const {
    return std::max(GetStatusEndTime(NEW_PLAYER_PROTECTED), GetStatusEndTime(LatestShield()));
}

// The one that ends last; the first one if there is none.
int32_t GameEffectGeneralProvider::LatestShield() const {
    int32_t latest = PLAYER_PROTECTED_TIME1;
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield)
        if (GetStatusEndTime(shield) > GetStatusEndTime(latest)) latest = shield;
    return latest;
}

bool GameEffectGeneralProvider::IsActivedStatus(int32_t status) const {
    return GetStatusEndTime(status) > TimeHelper::GetWorldTimestampInSec();
}

void GameEffectGeneralProvider::FinishStatus(int32_t status) {
    if (mStatusEnds.count(status)) AddOrUpdateStatus(status, 0);
}

void GameEffectGeneralProvider::FinishStatus_AllPlayerProtected() {
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield) FinishStatus(shield);
}

// ---- the warning ----

// One notice on the phone, ten minutes before the last shield ends, or at its end when less is left.
void GameEffectGeneralProvider::WarnOfShieldEnd() {
    using NotifyIdProviderFactory::OtherNotifyIdProvider;
    constexpr int32_t firstItem = 200408, lastItem = 200413;  // shields whose own reminders this replaces
    Ptr<NotificationSystem> notifications = mSystem.Manager().Notification();
    if (notifications == nullptr) return;
    NotifyCtrl& phone = notifications->GetNotifyCtrl();
    for (int32_t item = firstItem; item <= lastItem; ++item) phone.CancelQueueNotify(OtherNotifyIdProvider(item));
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield)
        phone.CancelQueueNotify(OtherNotifyIdProvider(shield));
    const int32_t latestShield = LatestShield();
    const int64_t secondsLeft = Truncate64(GetStatusEndTime(latestShield)) - TimeHelper::GetWorldTimestampInSec();
    if (secondsLeft < 1) return;
    phone.SendNotification(OtherNotifyIdProvider(latestShield), Lang::GetString("protecttimeout"),
                           secondsLeft > warnedAheadSeconds ? secondsLeft - warnedAheadSeconds : secondsLeft);
}

void GameEffectGeneralProvider::ReportShieldEnd(int32_t status) {
    const int64_t secondsLeft = Truncate64(GetStatusEndTime(status)) - TimeHelper::GetWorldTimestampInSec();
    Ptr<NetSystem> net = mSystem.Manager().Net();
    if (secondsLeft < 1 || net == nullptr) return;
    net->SendClientDebugCommand(Format("Shield TimeOut {0}", status),
                                Format("total left: {0} , and {1} seconds before the shield expires (10 min before)",
                                       secondsLeft, secondsLeft - warnedAheadSeconds));
}
