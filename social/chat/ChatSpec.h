#pragma once
// What stands before a sender's name, and what counts as an emoji.

#include <string>
#include <string_view>

namespace Chat {

struct IMMsgItem;

namespace ChatSpec {

std::string GetChatServer(const IMMsgItem& message);    // of channels beyond the server; else empty
std::string GetChatAlliance(const IMMsgItem& message);  // its short name; in its notices his rank
bool IsEmoji(std::string_view text);                    // any of its characters is one
std::string ClearEmoji(std::string_view text);          // nobody calls these two yet

}  // namespace ChatSpec
}  // namespace Chat
