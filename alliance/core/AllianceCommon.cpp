/*
 * Gives the alliance sources their shared lookups, refusals and chat notices, fetching the player,
 * the tuning values and the chat anew at each call and keeping no state of its own.
 */
#include "alliance/core/AllianceCommon.h"

#include "city/buildings/BuildingSystem.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "social/chat/ChatSystem.h"
#include "ui/core/UIManager.h"

namespace Alliances {

const AllianceCostModel& Costs() { return Tuning().AllianceCost; }
bool IsCrossServer() { return User().IsInAnyCrossServerState(); }

Disposable WhenWithoutAlliance(const Callback<>& purge) {
    // The callback is copied into the subscription, so it may outlive the caller's object.
    return Me().AllianceId.Subscribe([purge](const std::string& id) {
        if (id.empty()) purge();
    });
}

bool IsRefusedAsMigrated() {
    const bool isMigrated = Me().IsInForeverMigrationAlliance();
    if (isMigrated) UIManager::CreateConfirmAlert(Lang::GetString("cross_alliance_error"));
    return isMigrated;
}

void PostNotice(const std::string& text, const std::string& dialog, const std::vector<std::string>& params) {
    const Ptr<ChatSystem> chat = Systems().Chat();
    // A missing chat system and a missing alliance channel both leave `channel` null, and the
    // notice is then dropped without a word.
    if (Ref<Chat::ChatContext> channel = chat ? chat->Channel.GetAllianceChannelContext() : nullptr)
        channel->SendSystemMessage(NoticeOf(text), dialog, Chat::POST_TYPE_ALLIANCE, params);
}

std::string NoticeOf(const std::string& text) { return Format("{0} ({1})", text, Lang::GetString(Lang::System)); }

}  // namespace Alliances
