#pragma once
// How a message reads and which pictures it has, beside the plain facts in IMMsgItem.h.

#include <optional>

#include "engine/math/Vector.h"
#include "social/chat/ChatTypes.h"

namespace Chat {

struct IMMsgItem;

namespace ChatMsgHelper {

constexpr int32_t COORD_MAX_VALUE = 1200;  // a place of the map has no larger coordinate

// A place that a text names as 345:678, or with its kingdom as K:12,345:678. A time such as 12:30:45 is none,
// but 12:30 reads like a place.
struct LinkCoord {
    int32_t X = 0, Y = 0;
    int32_t ServerId = 0;  // 0: it isn't named
};
std::optional<LinkCoord> FindLinkCoord(std::string_view text);

std::string FilterRichStyleString(const std::string& text);  // some clients escape brackets
std::string ReplaceRichTextTag(std::string_view text);       // without the tags of colours, sizes, links and the like

// ---- the bubble, in the markup of rich labels. What players typed is shown as they typed it ----
std::string MakeShowMsg(const IMMsgItem& message);
std::string MakeEndMsg(const IMMsgItem& message);  // when it came, and from which language it is translated
std::string CreateTime_YMD(const IMMsgItem& message);
Color GetMessageTextColor(const IMMsgItem& message);
Color GetMessageTimeColor(const IMMsgItem& message);

// ---- pictures; empty: none ----
std::string BubblePicture(const IMMsgItem& message);
std::string BubbleIcon(const IMMsgItem& message);
std::string BubbleOrnament(const IMMsgItem& message);
std::string HeadBorder(const IMMsgItem& message);
std::string PlayerTitle(const IMMsgItem& message);  // a text
std::string PlayerTitlePic(const IMMsgItem& message);

}  // namespace ChatMsgHelper
}  // namespace Chat
