#include "social/mail/views/MailLinks.h"

#include "app/localization/LocalizationService.h"
#include "engine/text/Parse.h"
#include "social/mail/MailInfoModel.h"
#include "ui/richtext/AsTyped.h"

namespace Mail {

namespace {

constexpr std::string_view anchorStart = "<a href=\"", urlEnd = "\">", anchorEnd = "</a>";

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
}

std::string Link(std::string_view text) {
    return "[u][color=FF73FFF3][link bg=ff73FFF3 bg_click=00000000]" + std::string(text) + "[/link][/color][/u]";
}

// What players write is no markup.
bool IsWrittenByPlayer(EnumMailType type) {
    return type == EnumMailType::MAIL_USER || type == EnumMailType::MAIL_Alliance_ALL ||
           type == EnumMailType::MAIL_PERSONAL || type == EnumMailType::MAIL_GIFT;
}

bool LinkAnchors(std::string_view rest, LinkedContents& contents) {
    while (true) {
        const size_t start = rest.find(anchorStart), url = start + anchorStart.size();
        const size_t urlStop = start == rest.npos ? rest.npos : rest.find(urlEnd, url);
        const size_t stop = urlStop == rest.npos ? rest.npos : rest.find(anchorEnd, urlStop);
        if (stop == rest.npos) break;
        const size_t label = urlStop + urlEnd.size();
        contents.Urls.emplace_back(rest.substr(url, urlStop - url));
        contents.Markup += std::string(rest.substr(0, start)) + Link(rest.substr(label, stop - label));
        rest.remove_prefix(stop + anchorEnd.size());
    }
    if (!contents.Urls.empty()) contents.Markup += rest;
    return !contents.Urls.empty();
}

// The first "[12:34]".
bool LinkPlace(const std::string& text, bool isTyped, LinkedContents& contents) {
    const auto part = [isTyped](std::string piece) { return isTyped ? AsTyped(piece) : piece; };
    for (size_t open = 0; (open = text.find('[', open)) != text.npos; ++open) {
        const size_t close = text.find(']', open);
        if (close == text.npos) return false;
        const std::string inside = text.substr(open + 1, close - open - 1);
        const std::vector<std::string_view> numbers = Split(inside, ':');
        if (numbers.size() != 2) continue;
        const auto x = ParseNumber<int32_t>(numbers[0]), y = ParseNumber<int32_t>(numbers[1]);
        if (!x || !y) continue;
        contents.Place = {*x, *y};
        contents.Markup = part(text.substr(0, open)) + Link(inside) + part(text.substr(close + 1));
        return true;
    }
    return false;
}

}  // namespace

LinkedContents LinkContents(const MailInfoModel& mail) {
    const LocalizationService& language = LocalizationService::Instance();
    const bool isTyped = IsWrittenByPlayer(mail.Type);
    LinkedContents contents;
    std::string text = mail.Contents;
    ReplaceAll(text, "\\n", " \n");
    if ((isTyped || !LinkAnchors(text, contents)) && !LinkPlace(text, isTyped, contents)) {
        contents.Markup = isTyped ? AsTyped(text) : text;
        if (language.IsChinese() && mail.Type != EnumMailType::ALL_SERVICE)
            ReplaceAll(contents.Markup, " ", "\u00a0");  // lines may break anywhere
    }
    if (!language.IsArabic()) contents.Markup = "[color=FF8fbf8f]" + contents.Markup + "[/color]\n";
    return contents;
}

}  // namespace Mail
