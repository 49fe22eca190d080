#pragma once
// Small rules for ids and texts of the chat.

#include <set>
#include <string>
#include <string_view>

namespace Chat {

namespace IMUtils {

std::string GetAllianceNotifyChannelId(const std::string& allianceId);
std::string GetAllianceCommentChannelId(const std::string& allianceId);
std::string GetOriginalAllianceIdByCommentChannelId(const std::string& channelId);     // empty: it is no such id
bool isPrivateChatRoom(const std::set<std::string>& uids, const std::string& ownUid);  // he and at most one other

}  // namespace IMUtils
}  // namespace Chat
