#pragma once
// What stands before a sender's name, and what counts as an emoji.

#include <string>
#include <string_view>

namespace Chat {

struct IMMsgItem;

namespace ChatSpec {

std::string GetChatServer(const IMMsgItem& message);    // "[12]" in the cross channels, else empty
std::string GetChatAlliance(const IMMsgItem& message);  // "(ABC)"; in the alliance's notices the rank, "(R4)"

// Nobody calls these two yet.
bool IsEmoji(std::string_view text);  // any of its characters is one
std::string ClearEmoji(std::string_view text);

}  // namespace ChatSpec
}  // namespace Chat
