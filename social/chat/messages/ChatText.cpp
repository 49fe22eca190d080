/*
 * Builds the ids of an alliance's notice and comment channels by adding a suffix to the alliance's
 * id, and takes the comment suffix off again.
 */
#include "social/chat/messages/ChatText.h"

namespace Chat {

namespace {

constexpr std::string_view notifySuffix = "_notify_channel", commentSuffix = "_comment_channel";

}  // namespace

std::string IMUtils::GetAllianceNotifyChannelId(const std::string& allianceId) {
    return allianceId + std::string(notifySuffix);
}

std::string IMUtils::GetAllianceCommentChannelId(const std::string& allianceId) {
    return allianceId + std::string(commentSuffix);
}

std::string IMUtils::GetOriginalAllianceIdByCommentChannelId(const std::string& channelId) {
    return channelId.ends_with(commentSuffix) ? channelId.substr(0, channelId.size() - commentSuffix.size()) : "";
}

bool IMUtils::isPrivateChatRoom(const std::set<std::string>& uids, const std::string& ownUid) {
    // A set without his own uid isn't private, however small it is.
    return uids.size() <= 2 && uids.contains(ownUid);
}

}  // namespace Chat
