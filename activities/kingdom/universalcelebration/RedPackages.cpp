/*
 * Opens red packets through the server and remembers, for each user, which ones have paid him.
 * ShowRedPackage decides by that memory: an unknown packet gets the window with the button, a
 * known one is requested again and its shares are shown at once. Both ways lead to
 * GetRedPackageRwd, which books and records the reward before the caller sees the reply.
 */
#include "activities/kingdom/universalcelebration/RedPackages.h"

#include "activities/kingdom/universalcelebration/ActivityUniversalCelebration.h"
#include "activities/kingdom/universalcelebration/RedPackageViews.h"
#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "social/chat/messages/IMMsgItem.h"
#include "ui/alerts/ToastOf.h"

namespace UniversalCelebration {

namespace {
constexpr const char* keyOfReceived = "RedPackageLocalStorageKey_";
}  // namespace

// The set is emptied first, so a second call can't mix in another user's records. The stored ids
// are joined by '|': "a|b" gives a and b.
void RedPackages::Load() {
    mReceivedPackages.clear();
    const std::string received = UserDefaultSecured::GetStringForKeyWithUserId(keyOfReceived);
    for (const std::string_view uuid : Split(received, '|'))
        if (!uuid.empty()) mReceivedPackages.emplace(uuid);
}

// Records are never removed. A packet without one only looks closed again: the server pays it once.
void RedPackages::RecordRedPackageReceived(const std::string& uuid) {
    if (!mReceivedPackages.insert(uuid).second) return;
    // The new id is appended to the stored text: "a" and then b becomes "a|b". An id must not
    // contain '|' itself.
    const std::string before = UserDefaultSecured::GetStringForKeyWithUserId(keyOfReceived);
    UserDefaultSecured::SetStringForKeyWithUserId(keyOfReceived, before.empty() ? uuid : before + "|" + uuid);
    UserDefaultSecured::Flush();
}

void RedPackages::ShowRedPackage(const Ref<Chat::IMMsgItem>& message) {
    if (!IsRedPackageReceived(message->AttachmentId)) return RedPackageView::Open(message);
    const auto showShares = [message](const SFSObject& reply) {
        RedPackageModel package;
        package.ParseFrom(reply);
        RedPackageRankView::Open(message, package);
    };
    GetRedPackageRwd(message->AttachmentId, {this, showShares});
}

void RedPackages::GetRedPackageRwd(const std::string& uuid, const Callback<SFSObject>& callback) {
    const auto onOpened = [this, uuid, callback](const SFSObject& reply) {
        // Without "rwd" this request paid nothing, so there is no booking, record or toast, but
        // the caller still gets the reply.
        if (reply.ContainsKey("rwd")) {
            Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("rwd"),
                                                                         EnumRewardAlertType::None);
            RecordRedPackageReceived(uuid);
            ToastOf("welfare_event_got");
        }
        callback(reply);
    };
    mEvent.Request("universal.celebration.open.red.envelope")
        .PutUtfString("uuid", uuid)
        .Waiting()
        .Send({this, onOpened});
}

}  // namespace UniversalCelebration
