/*
 * Makes the short texts in brackets for a message's server and for its alliance or rank, and finds
 * or removes emoji. Both emoji functions take one character after another from the front of their
 * view until it is empty; the caller's text isn't changed.
 */
#include "social/chat/ChatSpec.h"

#include "engine/text/Utf.h"
#include "social/chat/messages/IMMsgItem.h"
#include "social/chat/users/IMUserInfo.h"

namespace Chat::ChatSpec {

namespace {

// Signs beyond 16 bits, and the older ones from scissors to loops.
bool IsEmojiSign(char32_t sign) { return sign > 0xFFFF || (sign >= 0x2702 && sign <= 0x27B0); }

}  // namespace

std::string GetChatServer(const IMMsgItem& message) {
    return IsCrossChannel(message.ChannelType) ? "[" + std::to_string(message.ServerId) + "]" : "";
}

std::string GetChatAlliance(const IMMsgItem& message) {
    if (message.ChannelType != EnumChannelType::AllianceNotify) return "(" + message.Asn + ")";
    constexpr int32_t leader = 5;
    const int32_t rank = message.UserInfo()->GetAllianceRank();
    // Rank 5 gives "(L)", 3 gives "(R3)", and anything outside 1 to 5, such as an unknown 0, gives
    // empty brackets.
    if (rank == leader) return "(L)";
    return rank >= 1 && rank < leader ? "(R" + std::to_string(rank) + ")" : "()";
}

bool IsEmoji(std::string_view text) {
    while (!text.empty())
        if (IsEmojiSign(TakeCodePoint(text))) return true;
    return false;
}

std::string ClearEmoji(std::string_view text) {
    std::string withoutEmoji;
    while (!text.empty())
        if (const char32_t sign = TakeCodePoint(text); !IsEmojiSign(sign)) AppendCodePoint(withoutEmoji, sign);
    return withoutEmoji;
}

}  // namespace Chat::ChatSpec
