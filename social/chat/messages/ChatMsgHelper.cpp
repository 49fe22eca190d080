/*
 * Turns a chat message into what its bubble shows: text with rich-text tags, a line with the time,
 * colours and picture names. MakeShowMsg prepares the words first and adds its own tags
 * afterwards, using helpers that find coordinates by scanning for numbers joined by colons. The
 * functions for the look go from the special kinds of message to the general: horn messages, then
 * official ones, then the sender's bubble from the config, then a default. Nothing here changes
 * the message or keeps state between calls.
 */
#include "social/chat/messages/ChatMsgHelper.h"

#include <algorithm>
#include <charconv>

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "config/general/PlayerTables.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"
#include "social/chat/ChatSystem.h"
#include "ui/richtext/AsTyped.h"
#include "ui/richtext/CutText.h"

namespace Chat::ChatMsgHelper {
namespace {

// ---- colours ----

const Color normalText = Color::FromHex(0x000000ff), systemText = Color::FromHex(0xcb9040ff),
            hornText = Color::FromHex(0x2c6101ff);
const Color normalTime = Color::FromHex(0x9b9b9bff), hornTime = Color::FromHex(0x9b885fff),
            systemTime = Color::FromHex(0xa39c84ff);

// #rrggbb, or with the opacity behind it.
std::optional<Color> ColorFrom(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    // "#ff8000" becomes 0xff8000ff, with full opacity added, and "#ff800080" is taken as it
    // stands. Empty text, other lengths, a number too large for 32 bits or characters that aren't
    // hex digits give no colour, and the callers then use their default.
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if (text.size() == 6) return Color::FromHex(value << 8 | 0xff);
    return text.size() == 8 ? std::optional(Color::FromHex(value)) : std::nullopt;
}

// These messages show a picture to open, on a background of their own.
bool IsPackage(const IMMsgItem& message) { return message.IsRedPackageMessage() || message.IsShareAnniversaryReport(); }

// Packages get none even if the sender has chosen a bubble, so callers must be ready for null.
Ptr<const IndividuationConfigLine> BubbleOf(const IMMsgItem& message) {
    return message.HasChatBubbleBg() && !IsPackage(message) ? IndividuationConfig::GetDataById(message.ChatBubbleBg)
                                                            : nullptr;
}

bool LooksOfficial(const IMMsgItem& message) { return message.IsSystemMessage() || message.IsShareVoteMsg(); }

// ---- places in a text ----

// Numbers that colons join, each with at most one space behind it.
struct NumberRow {
    // End lies right behind the last digit, so a colon with no number after it isn't part of the
    // row. Numbers are views into the searched text, which has to outlive the row.
    size_t Begin = 0, End = 0;
    std::vector<std::string_view> Numbers;
};

std::string_view DigitsAt(std::string_view text, size_t at) {
    size_t end = at;
    while (end < text.size() && IsDigit(text[end])) ++end;
    return text.substr(at, end - at);
}

// The length of the colon that stands there, with the space behind it; 0: there is none.
size_t ColonLengthAt(std::string_view text, size_t at) {
    const std::string_view rest = text.substr(at);
    // The second colon is the full-width one, which takes three bytes in UTF-8. That's why the
    // length is returned and not just whether there is a colon.
    for (std::string_view colon : {":", "："}) {
        if (!rest.starts_with(colon)) continue;
        const bool hasSpace = rest.substr(colon.size()).starts_with(' ');
        return colon.size() + (hasSpace ? 1 : 0);
    }
    return 0;
}

// Without any number, if none stands there.
NumberRow NumberRowAt(std::string_view text, size_t begin) {
    // For "512: 77:" the row holds 512 and 77 and ends at 7, before the last colon: the search
    // goes on behind that colon but finds no digit, so End keeps its value.
    NumberRow row{begin, begin, {}};
    size_t next = begin;
    while (true) {
        const std::string_view number = DigitsAt(text, next);
        if (number.empty()) return row;
        row.Numbers.push_back(number);
        row.End = next + number.size();
        const size_t colonLength = ColonLengthAt(text, row.End);
        if (colonLength == 0) return row;
        next = row.End + colonLength;
    }
}

std::vector<NumberRow> NumberRowsIn(std::string_view text) {
    std::vector<NumberRow> rows;
    size_t at = 0;
    while (at < text.size()) {
        // A row takes in as many numbers as it can, so "10:20:30" is one row of three and PlaceOf
        // refuses it, instead of 10:20 being taken for a place. The search resumes at the row's
        // end, which lies beyond its start, so the loop ends.
        const NumberRow row = NumberRowAt(text, at);
        if (row.Numbers.empty()) {
            ++at;
            continue;
        }
        rows.push_back(row);
        at = row.End;
    }
    return rows;
}

std::optional<LinkCoord> PlaceOf(const NumberRow& row) {
    // A place is exactly two numbers, neither above COORD_MAX_VALUE. The server stays 0 here,
    // since a row doesn't know the text around it; FindLinkCoord fills it in.
    if (row.Numbers.size() != 2) return {};
    const auto x = ParseNumber<int32_t>(row.Numbers[0]), y = ParseNumber<int32_t>(row.Numbers[1]);
    if (!x || !y || *x > COORD_MAX_VALUE || *y > COORD_MAX_VALUE) return {};
    return LinkCoord{*x, *y, 0};
}

// 0: the text names none.
int32_t KingdomIn(std::string_view text) {
    // Reads from the first "K:" up to the next comma: "K:12,512:77" gives 12. Without that comma
    // the result is 0.
    constexpr std::string_view prefix = "K:";
    const size_t begin = text.find(prefix);
    if (begin == text.npos) return 0;
    text.remove_prefix(begin + prefix.size());
    const size_t end = text.find(',');
    return end == text.npos ? 0 : NumberOrZero(text.substr(0, end));
}

std::string WithLinks(const std::string& text) {
    std::string linked;
    size_t copiedEnd = 0;
    for (const NumberRow& row : NumberRowsIn(text)) {
        const auto place = PlaceOf(row);
        if (!place) continue;
        // The link is written from the parsed numbers, which also evens out the spelling: "at 512:
        // 77 now" becomes "at [link]512:77[/link] now". Rows that aren't places are skipped
        // without moving copiedEnd, so they are copied along with the text around them.
        linked += text.substr(copiedEnd, row.Begin - copiedEnd) + Format("[link]{0}:{1}[/link]", place->X, place->Y);
        copiedEnd = row.End;
    }
    return linked + text.substr(copiedEnd);
}

// A battlefield of the alliances' arena has a kingdom's number: its name replaces "K:12".
void NameArena(std::string& text, int32_t serverId) {
    // For servers outside the list, and for 0 unless it is listed, the text stays as it is.
    if (std::ranges::count(Tuning().AllianceArenaModel.ServerList, serverId))
        text = Replaced(text, Format("K:{0}", serverId), Lang::GetString("guildbattle_1"));  // "(Alliance arena)"
}

const char* PictureBehindText(EnumPostType post) {
    switch (post) {
        case POST_TYPE_BATTLE_SHARE:
        case POST_TYPE_DETECT_SHARE: return "[image=mail_battlereport w=44 h=24][/image]";
        case POST_TYPE_BATTLE_FB: return "[image=equip_share w=25 h=24][/image]";
        default: return "";
    }
}

DateTime TimeOf(const IMMsgItem& message) {
    return TimeHelper::Timestamp2LocalDateTime(static_cast<double>(message.CreateTime));
}

// The length of the tag with which the text begins; 0: it begins with none that labels know.
size_t TagLength(std::string_view text) {
    static constexpr std::string_view tags[] = {"color", "size", "i", "u", "link"};
    // The text must not be empty, as front() needs a character; ReplaceRichTextTag checks that
    // before each call.
    const char open = text.front();
    if (open != '<' && open != '[') return 0;
    const size_t end = text.find(open == '<' ? '>' : ']');
    if (end == text.npos) return 0;
    // The name ends at the first "=" or space, and a leading slash is dropped. "[color=#ff0000]"
    // is thus known as "color" and gives 15, "</i>" gives 4, and "[b]" gives 0.
    std::string_view name = text.substr(1, end - 1);
    if (name.starts_with('/')) name.remove_prefix(1);
    name = name.substr(0, name.find_first_of("= "));
    const bool isKnown = std::ranges::any_of(tags, [&](std::string_view tag) { return SameIgnoringCase(tag, name); });
    return isKnown ? end + 1 : 0;
}

}  // namespace

// Returns the first valid place, with the kingdom taken from the whole text. In "(K:12, 512:77)"
// the 12 is a row of its own, because a comma follows it, so the place is 512:77 on server 12.
std::optional<LinkCoord> FindLinkCoord(std::string_view text) {
    for (const NumberRow& row : NumberRowsIn(text))
        if (auto place = PlaceOf(row)) {
            place->ServerId = KingdomIn(text);
            return place;
        }
    return {};
}

std::string FilterRichStyleString(const std::string& text) { return Replaced(Replaced(text, "\\[", "["), "\\]", "]"); }

std::string ReplaceRichTextTag(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        // Whatever isn't a known tag is copied one byte at a time: "[u]hi[/u] [b]" becomes "hi
        // [b]". Removing at least one byte each time keeps the loop moving.
        const size_t tagLength = TagLength(text);
        if (tagLength == 0) plain += text.front();
        text.remove_prefix(std::max<size_t>(tagLength, 1));
    }
    return plain;
}

// ---- the bubble ----

std::string MakeShowMsg(const IMMsgItem& message) {
    constexpr size_t mostLetters = 2000;  // four times what can be typed: a page has room for so many different ones
    // The tags for links and pictures are added after this line, so that AsTyped and the cut work
    // on the message's words alone.
    std::string text = AsTyped(CutAfter(FilterRichStyleString(message.RealUsePureMsg()), mostLetters));
    // Looks for the place in the original: a translation may write it in another way.
    if (const auto place = FindLinkCoord(message.Msg)) {
        NameArena(text, place->ServerId);
        text = WithLinks(text);
    }
    // System messages bear the badge unless they are horn messages or the language is Arabic. Vote
    // messages get it in Arabic too.
    const bool bearsBadge = message.IsSystemMessage() && !message.IsHornMessage();
    if (message.IsShareVoteMsg() || (bearsBadge && !LocalizationService::Instance().IsArabic()))
        text = "[image=chat_bm_sys w=54 h=18][/image] " + text;
    return text + PictureBehindText(message.Post);
}

std::string MakeEndMsg(const IMMsgItem& message) {
    const std::string time = TimeOf(message).Text("HH:mm");
    // "(translated from {0})"
    return message.IsUseTranslate() ? time + " " + Lang::GetString(105321, AsTyped(message.OriginalLang)) : time;
}

std::string CreateTime_YMD(const IMMsgItem& message) { return TimeOf(message).Text("yyyy-MM-dd"); }

// The order decides: a horn message stays a horn message even if it also looks official, and the
// sender's bubble counts only after both. A colour that ColorFrom can't read falls back to the
// normal one.
Color GetMessageTextColor(const IMMsgItem& message) {
    if (message.IsHornMessage()) return hornText;
    if (LooksOfficial(message)) return systemText;
    const auto bubble = BubbleOf(message);
    return (bubble ? ColorFrom(bubble->Content_Color) : std::nullopt).value_or(normalText);
}

// Keeps the order of GetMessageTextColor, so that text and time are coloured for the same kind of
// bubble. Change both together.
Color GetMessageTimeColor(const IMMsgItem& message) {
    if (message.IsHornMessage()) return hornTime;
    if (LooksOfficial(message)) return systemTime;
    const auto bubble = BubbleOf(message);
    return (bubble ? ColorFrom(bubble->Time_Color) : std::nullopt).value_or(normalTime);
}

// ---- pictures ----

std::string BubblePicture(const IMMsgItem& message) {
    if (message.IsHornMessage()) return "chat_horn_bg_left";
    // Packages must be named here: BubbleOf gives null for them, and they would end up with the
    // normal background below.
    if (LooksOfficial(message) || IsPackage(message)) return "chat_system_left_bg_normal";
    const auto bubble = BubbleOf(message);
    return bubble && !bubble->Pic.empty() ? std::string(bubble->Pic) : "chat_to_bg_normal";
}

std::string BubbleIcon(const IMMsgItem& message) {
    if (message.IsHornMessage()) return "icon_chattype_horn";
    // Asked before LooksOfficial, which would otherwise leave such a message without an icon if it
    // is also a system message.
    if (message.IsSuperWeaponMessage()) return "alliance_super_weapon";
    const auto bubble = LooksOfficial(message) ? nullptr : BubbleOf(message);
    return bubble ? std::string(bubble->Pic_Icon) : "";
}

std::string BubbleOrnament(const IMMsgItem& message) {
    const auto bubble = LooksOfficial(message) ? nullptr : BubbleOf(message);
    return bubble ? std::string(bubble->Pic_2) : "";
}

std::string HeadBorder(const IMMsgItem& message) {
    const auto frame = IndividuationConfig::GetDataById(message.HeadFrame);
    return frame ? std::string(frame->Pic) : "";
}

std::string PlayerTitle(const IMMsgItem& message) {
    // The title comes from the config row that BubbleOfTitle names, not from the bubble behind the
    // text. System messages have none, and a row without a title gives an empty text.
    const auto row = message.IsSystemMessage() ? nullptr : IndividuationConfig::GetDataById(message.BubbleOfTitle());
    return row && !row->Chat_Title.empty() ? Lang::GetString(row->Chat_Title) : "";
}

std::string PlayerTitlePic(const IMMsgItem& message) {
    const int32_t place = message.PlaceOfTitle();
    // Only the first three places have a picture: 2 gives "ranking_2", while 0 and 4 give an empty
    // name.
    const bool isRanked = !message.IsSystemMessage() && message.BubbleOfTitle() > 0 && place >= 1 && place <= 3;
    return isRanked ? Format("ranking_{0}", place) : "";
}

}  // namespace Chat::ChatMsgHelper
