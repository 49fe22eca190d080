#pragma once
// A mail's contents with their links, as a rich text shows them.

#include <optional>
#include <string>
#include <vector>

#include "engine/math/RapidVector2Int.h"

namespace Mail {

class MailInfoModel;

struct LinkedContents {
    std::string Markup;
    std::vector<std::string> Urls;         // by the number of their link
    std::optional<RapidVector2Int> Place;  // of the map, in place of them
};
LinkedContents LinkContents(const MailInfoModel& mail);

}  // namespace Mail
